/** The envelope of every answer of the API server. */
export interface ApiResponse<Data = unknown> {
  /** 0 for success, else a code of `API_ERROR`. */
  result: number;
  data?: Data;
  /** The server's text about a failure, meant for the shopper. */
  description?: string;
  errors?: string[] | string;
}

export const API_ERROR = {
  success: 0,
  unknownError: 1,
  authorizationError: 2,
  missingParameter: 3,
  invalidParameter: 4,
  mongoDocumentNotFoundError: 5,
  invalidFileType: 6,
  invalidTransition: 7,
  invalidTransaction: 8,
  couponMinimumNotReached: 9,
  authenticationError: 10,
  missingAssociation: 11,
  passwordExpired: 12,
  noDelivery: 13,
  // Spelled so by every caller.
  noDeliveryAttThisTime: 14,
  deliveryMinimumNotReached: 15,
  braintreeError: 20,
  unknownBraintreeError: 21,
  unknownTransactionError: 22,
  braintreeNotFoundError: 23,
  braintreeSettlementDeclined: 24,
} as const;

export type ApiErrorName = keyof typeof API_ERROR;

/** A failed cacheable read yields null in a frame, and an answer may hold nothing; neither has what was asked for. */
export function isSuccess<Data>(response: ApiResponse<Data> | null | undefined): response is ApiResponse<Data> & { data: Data } {
  return response?.result === API_ERROR.success && response.data != null;
}
