-- Inner workings of this backend that no client may see: the REST interface shows the schema `public` alone.
create schema internal;
