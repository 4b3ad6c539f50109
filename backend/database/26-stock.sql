-- Kits, the queue of new products, and the procedure behind the barcode scanner.

-- What a kit is made of. The office maintains it.
create table bom_components (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  parent_product_id uuid not null references products on delete cascade,
  component_product_id uuid not null references products on delete cascade,
  component_name text not null,
  quantity numeric not null default 1,
  unit text,
  cost_ratio numeric,
  is_optional boolean,
  sequence_order int not null default 0,
  is_active boolean not null default true
);
create index on bom_components (company_id, parent_product_id);

-- New products are queued here, to be matched with equal ones. The office does that; this backend only keeps the queue.
create table product_identity_queue (
  company_id uuid not null references companies on delete cascade,
  product_id uuid references products on delete cascade,
  source_type text not null,
  source_id text,
  source_line_ref text,
  facts jsonb not null default '{}',
  dedupe_key text primary key
);

-- Finds the product for a scanned code: by barcode, else SKU, else id. Cost, margin and supplier are answered only to roles
-- that may see them.
create function resolve_qr_scan(p_qr_identifier text, p_user_id uuid, p_company_id uuid, p_scan_context text default 'general')
returns jsonb language plpgsql stable as $$
declare
  product products;
  matches uuid[];
  rights qr_scan_permissions;
  -- The same code as the scanner may also report it: a UPC-A barcode with a leading 0 is an EAN-13.
  twin text := case
    when p_qr_identifier ~ '^\d{12}$' then '0' || p_qr_identifier
    when p_qr_identifier ~ '^0\d{12}$' then substr(p_qr_identifier, 2) end;
begin
  if not exists (select from users where id = p_user_id and company_id = p_company_id) then
    return jsonb_build_object('success', false, 'message', 'You do not belong to this company.');
  end if;
  select q.* into rights from qr_scan_permissions q join users u on u.role_id = q.role_id
  where u.id = p_user_id and q.company_id = p_company_id and q.is_active;

  matches := coalesce(
    (select array_agg(id) from products where company_id = p_company_id and not is_deleted and barcode = p_qr_identifier),
    (select array_agg(id) from products where company_id = p_company_id and not is_deleted and sku = p_qr_identifier),
    (select array_agg(id) from products where company_id = p_company_id and not is_deleted and barcode = twin));
  if matches is null and p_qr_identifier ~* '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' then
    matches := array[p_qr_identifier::uuid];
  end if;
  if cardinality(matches) > 1 then
    return jsonb_build_object('success', false, 'message', 'Several products have this barcode.');
  end if;
  select * into product from products where id = matches[1] and company_id = p_company_id and not is_deleted;
  if not found then
    return jsonb_build_object('success', false, 'message', 'Product not found');
  end if;

  return jsonb_strip_nulls(jsonb_build_object(
    'success', true, 'scanContext', p_scan_context, 'productId', product.id, 'name', product.name, 'brand', product.brand,
    'sku', product.sku, 'barcode', product.barcode, 'category', product.category, 'subcategory', product.subcategory,
    'material', (select name from product_materials where id = product.material_id),
    'finish', (select name from product_finishes where id = product.finish_id),
    'style', (select name from product_styles where id = product.style_id),
    'sizeName', (select name from product_sizes where id = product.size_id),
    'hsnCode', product.hsn_code, 'taxRate', product.tax_rate, 'sellingPrice', product.selling_price, 'mrp', product.mrp,
    'costPrice', case when rights.can_see_cost_price then product.cost_price end,
    'margin', case when rights.can_see_cost_price and rights.can_see_margin
      then round((product.selling_price - product.cost_price) * 100 / nullif(product.cost_price, 0), 2) end,
    'supplierName', case when rights.can_see_supplier then (select name from suppliers where id = product.supplier_id) end,
    'description', product.description, 'imageUrl', product.image_url,
    'inventory', (
      select jsonb_build_object(
        'inStock', sum(s.quantity_available) > 0, 'availableQuantity', sum(s.quantity_available),
        'quantity', sum(s.quantity_on_hand), 'reservedQuantity', sum(s.quantity_reserved),
        'warehouse', (array_agg(w.name order by s.quantity_available desc, w.is_default desc))[1])
      from warehouse_stock s join warehouses w on w.id = s.warehouse_id
      where s.product_id = product.id having count(*) > 0)));
end $$;
