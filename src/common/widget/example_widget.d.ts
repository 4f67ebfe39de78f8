import './widget_contracts';

/** A widget for tests. */
declare module './widget_contracts' {
  interface WidgetContracts {
    Example: {
      widget: { openProduct(id: number): string | undefined; closeUs(): string };
      page: { showEvent(id: number): string };
    };
  }
}
