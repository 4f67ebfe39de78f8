import { NgTemplateOutlet } from '@angular/common';
import { Component, type OnInit } from '@angular/core';
import { NodeComponent } from '../nodes/node';
import { ContainerHeaderComponent } from './container_header';
import { Layout } from './layout';

@Component({
  selector: 'ov-vertical-list',
  imports: [ContainerHeaderComponent, NgTemplateOutlet, NodeComponent],
  template: `
    <ov-container-header [container]="container()" />
    @for (node of nodes(); track $index) {
      <ov-node [node]="node" [container]="container()" [nodeIndex]="$index" [containerElement]="containerElement()" />
    }
    @for (container of containers(); track $index) {
      <div class="ov-vertical-child">
        <ng-container [ngTemplateOutlet]="child()" [ngTemplateOutletContext]="{ $implicit: container, groupTitle }" />
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: 8px;
      min-width: 0;
    }
    /* Between the rows of a page. */
    * + .ov-vertical-child {
      margin-block-start: 32px;
    }
  `,
})
export class VerticalListComponent extends Layout implements OnInit {
  /** May hold markup. */
  groupTitle: string | undefined;

  ngOnInit(): void {
    this.groupTitle = this.getProductGroupTitle();
  }

  /** The page of a product group names the group in a text tile of its own. */
  getProductGroupTitle(): string | undefined {
    const titles = this.containers().find(({ params }) => params?.container_role === 'title');
    return titles?.nodes?.find(({ params }) => params?.text)?.params?.text ?? undefined;
  }
}
