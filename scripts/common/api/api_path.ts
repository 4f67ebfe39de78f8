export * from '../../../web_platform/client/api_path';
