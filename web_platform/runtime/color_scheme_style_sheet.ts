/**
 * The rules that give a merchant's colours to the platform's classes; `color_scheme.ts` replaces each "$OV-…".
 *
 * Merchants' own style sheets count on the class names and on the order. Angular Material's controls take their
 * colour from `--mat-sys-primary`, so a rule sets it on the control instead of naming the control's inner parts.
 */
export const COLOR_SCHEME_STYLE_SHEET = `
:root { --ov-primary: $OV-yellow; --ov-on-primary: $OV-black; --ov-primary-alt: $OV-main-alt; --ov-on-primary-alt: $OV-white; --ov-secondary: $OV-black; --ov-secondary-alt: $OV-background-alt; --ov-white: $OV-white; --ov-header: $OV-header; --ov-discount-banner-alt: $OV-discount-banner-alt; --ov-merchant-name: $OV-merchant-name-color }
.ov-secondary-color { color: $OV-black }
.ov-secondary-background, button.ov-secondary-background:is(:hover, :active, :focus) { background-color: $OV-black }
.ov-secondary-alt-color { color: $OV-background-alt }
.ov-secondary-alt-background, button.ov-secondary-alt-background:is(:hover, :active, :focus) { background-color: $OV-background-alt }
.ov-primary-color { color: $OV-yellow !important }
.ov-primary-fill { fill: $OV-yellow !important }
.ov-primary-color.ov-primary-placeholder { background-color: transparent }
.ov-primary-color.ov-primary-placeholder::placeholder { color: $OV-yellow; opacity: .7 }
.ov-primary-background { background-color: $OV-yellow }
.ov-primary-alt-border-color, .ov-primary-alt-border-color-hover:hover { border-color: $OV-main-alt !important }
.ov-primary-alt-color, .ov-primary-alt-color-hover:hover { color: $OV-main-alt !important }
.ov-primary-alt-fill { fill: $OV-main-alt !important }
.ov-primary-alt-color-normal { color: $OV-main-alt }
.ov-primary-alt-background { background-color: $OV-main-alt !important }
.ov-hoverable-link:hover { color: $OV-background-alt !important }
.ov-gray-color { color: #ADADAD }
.ov-white-color { color: $OV-white }
.ov-white-background { background-color: $OV-white }
.ov-white-background-important { background-color: $OV-white !important }
.ov-header-background { background-color: $OV-header }
.ov-header-color { color: $OV-header }
.ov-discount-banner-alt-color { color: $OV-discount-banner-alt }
.ov-merchant-name-color { color: $OV-merchant-name-color }
.ov-border-primary { border-color: $OV-yellow !important }
.ov-border-primary-alt { border-color: $OV-main-alt !important }
.ov-border-secondary { border-color: $OV-black !important }
.mat-mdc-slide-toggle { --mat-sys-primary: $OV-yellow }
.mat-mdc-button.mat-accent { --mat-sys-primary: $OV-yellow }
.button-orvalia, .button-orvalia.activated { background-color: $OV-yellow; color: $OV-black }
.button-orvalia-outline { border-color: $OV-yellow; color: $OV-yellow }
.button-orvalia-outline.activated { border-color: $OV-yellow; color: $OV-yellow !important }
.button-orvalia-alt { background-color: $OV-main-alt; color: $OV-white }
.button-orvalia-alt:hover { color: #ddd }
.button-orvalia-alt.activated { background-color: $OV-background-alt; color: #ddd }
.ov-btn { background-color: $OV-main-alt; color: $OV-white !important }
.ov-btn .spinner svg { stroke: $OV-white; fill: $OV-white }
.ov-btn-important { background-color: $OV-main-alt !important; color: $OV-white !important }
.ov-toggle-button, .ov-toggle-button:hover { border-color: $OV-yellow; color: $OV-yellow }
.ov-toggle-button.active, .ov-toggle-button.active:hover { background-color: $OV-yellow; border-color: $OV-yellow; color: $OV-black }
.ov-toggle-button-alt, .ov-toggle-button-alt:hover { background-color: $OV-white; border-color: $OV-main-alt; color: $OV-main-alt }
.ov-toggle-button-alt.active, .ov-toggle-button-alt.active:hover { background-color: $OV-main-alt; border-color: $OV-main-alt; color: $OV-white }
.ov-button-solid, .ov-button-outline { display: inline-block; box-sizing: border-box; height: 40px; padding: 0 24px; border: 1px solid transparent; border-radius: 20px; line-height: 38px; text-align: center; white-space: nowrap; user-select: none; cursor: pointer; transition: .2s }
.ov-button-solid { background-color: $OV-main-alt; color: white }
.ov-button-outline { background-color: white; border-color: $OV-main-alt; color: $OV-main-alt }
:is(.ov-button-solid, .ov-button-outline):disabled { background-color: gray; border-color: gray }
:is(.ov-button-solid, .ov-button-outline):hover:not(:disabled) { transform: scale(.97) !important; opacity: .8 }
.ov-checkbox { accent-color: $OV-yellow }
.ov-checkbox.mat-mdc-checkbox, .ov-checkbox .mat-mdc-checkbox { --mat-sys-primary: $OV-yellow; --mat-checkbox-unselected-icon-color: $OV-yellow }
.ov-checkbox-alt { accent-color: $OV-main-alt }
.ov-checkbox-alt.mat-mdc-checkbox, .ov-checkbox-alt .mat-mdc-checkbox { --mat-sys-primary: $OV-main-alt; --mat-checkbox-unselected-icon-color: $OV-main-alt }
.mat-mdc-checkbox { --mat-sys-primary: $OV-main-alt }
.price-slider .mat-mdc-slider { --mat-sys-primary: $OV-yellow }
.spinner svg { width: 50px; height: 50px; stroke: $OV-yellow; fill: $OV-yellow }
#messageData div.title-row hr { border-color: $OV-main-alt }
.pane { background-color: $OV-black }
@media (pointer: fine) {
.buy-or-attend-button .event-button:hover { opacity: .8; box-shadow: 0 3px 6px rgb(0 0 0 / 16%) }
.buy-or-attend-button .event-button:not(.event-button-active):hover { background-color: white !important }
}
:is(.gift-card-tabs, .wine-club-tabs) .mat-mdc-tab-header { background-color: $OV-black; --mat-sys-primary: $OV-yellow }
.gift-card-container .swiper-pagination-bullet { background-color: $OV-yellow }
.hr-sect::before, .hr-sect::after { background-color: $OV-yellow }
.order-type-bar .button { background-color: $OV-black; border-color: $OV-yellow; color: $OV-yellow }
.order-type-bar .button.active { background-color: $OV-yellow; color: $OV-black }
.tip-options-container .order-type-bar .button { background-color: $OV-white; border-color: $OV-main-alt; color: $OV-main-alt }
.tip-options-container .order-type-bar .button.active { background-color: $OV-main-alt; color: $OV-white }
:is(.registration-form, .login-form, .share-container, #token-login-form, #password-login-form, #token-verify-form) :is(.item, .mat-mdc-list-item) { border-bottom-color: #444 }
.new-card-container .center-or .scan-button-outline { border-color: $OV-main-alt; color: $OV-main-alt }
.rating-container .rating, .rating-container .rating.user-select { color: $OV-main-alt }
.gift-modal-container { --mat-dialog-container-color: $OV-black }
.merchant-search-item.selected-merchant { border-color: $OV-main-alt }
.merchant-search-item.selected-merchant .name .store-type-icon { color: $OV-main-alt }
:is(.credit-cards-container .single-credit-card .card-img, .address-page-container .single-address .address-actions) .mat-mdc-slide-toggle { --mat-sys-primary: $OV-main-alt }
.pac-container { z-index: 9999999999 !important }
.pac-item { border-top: 1px solid #ddd }
.pac-item:hover { background-color: #ddd; color: black }
.congrats-container .wrapper :is(.excess-left, .excess-right) { background-color: $OV-yellow }
.congrats-container .wrapper .top-right { border-color: $OV-yellow transparent transparent }
.congrats-container .wrapper .top-left { border-color: transparent $OV-yellow transparent transparent }
.congrats-container .wrapper .bottom-left { border-color: transparent transparent $OV-yellow }
.congrats-container .wrapper .bottom-right { border-color: transparent transparent transparent $OV-yellow }
.chat-button { background-color: $OV-yellow; border: 2px solid $OV-black }
mobile-core-products .products-group-section-text { color: $OV-yellow }
ov-checkout-options .option-required .mat-mdc-checkbox { --mat-checkbox-disabled-selected-icon-color: $OV-main-alt }
@media (min-width: 800px) {
:is(body[id^=orvalia], body#starter, body#mobile_client, store-front-search, categories-browser) ::-webkit-scrollbar { width: 5px; background-color: transparent }
:is(body[id^=orvalia], body#starter, body#mobile_client, store-front-search, categories-browser) ::-webkit-scrollbar-thumb { background-color: $OV-yellow }
}
button.skeleton { width: auto; height: auto; padding: 0; border: 0; background: none }
.cdk-overlay-container { z-index: 1000000000 }
.mat-mdc-dialog-container { position: relative }
.list-name-dialog-container { z-index: 1; margin: auto; border-radius: 20px; background-color: white; box-shadow: 0 3px 6px rgb(0 0 0 / 16%) }`;
