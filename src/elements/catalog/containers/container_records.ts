/** A merchant's own pages as the API server sends them: a tree of containers whose leaves are tiles. */
import { type AppAction } from '../../../common/actions/action_table';
import { type ProductRecord } from '../../../platform/records/product_records';

export interface ContainerRecord {
  /** A type that nobody knows shows nothing. */
  type: 'vertical_list' | 'horizontal_list' | 'tiles' | 'slider' | (string & {});
  params?: ContainerParams | null;
  /** Shown before the child containers. */
  nodes?: ContainerNode[] | null;
  containers?: ContainerRecord[] | null;
}

export interface ContainerNode {
  type: 'image' | 'brand_card' | 'product' | 'text' | 'event' | (string & {});
  params?: ContainerParams | null;
  /** Performed in order when the tile is clicked. */
  actions?: AppAction[] | null;
}

/** A plain number is a percentage of the measuring width, also for heights; anything else is a CSS length. */
export type TileSize = number | string | null;

export interface PictureSize {
  width: number;
  height: number;
}

/** One form for containers and tiles. The server sends more, for apps. */
export interface ContainerParams {
  id?: string | number | null;
  title?: string | null;

  // Containers
  show_container_title?: boolean | number | string | null;
  /** What "Show All" does. */
  actions?: AppAction[] | null;
  container_role?: 'title' | 'product_list' | (string & {}) | null;
  is_hero?: boolean | null;

  // Tiles
  width?: TileSize;
  desktop_width?: TileSize;
  height?: TileSize;
  desktop_height?: TileSize;
  /** The gap beside a tile of a horizontal list, in pixels. */
  right_space?: number | null;
  box_shadow?: string | null;
  border_radius?: string | null;
  show_title?: boolean | null;
  show_placeholder?: boolean | null;
  image_url?: string | null;
  desktop_image_url?: string | null;
  dimensions_hash?: PictureSize | null;
  desktop_dimensions_hash?: PictureSize | null;
  track_views?: boolean | null;
  logo_url?: string | null;
  product_count?: number | null;
  product?: ProductRecord | null;
  /** The merchant's markup. */
  text?: string | null;
  banner_text?: string | null;
  start_time?: string | null;
  end_time?: string | null;
  current_image_url?: string | null;
  [carried: string]: unknown;
}
