/** An answer that names no order tells nothing of its fate: it counts as lost, and whoever placed the order looks for it. */
export function withOrderId<Answer extends object>(answer: Answer | null | undefined): Answer {
  if (answer && 'id' in answer && answer.id != null) return answer;
  throw new Error('The answer names no order.');
}
