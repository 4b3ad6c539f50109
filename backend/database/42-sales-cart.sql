-- The cart: one salesperson's lines, each under the visit that it was added for.

-- Adds a catalogue product to the cart. Where the cart has a line with the same product and price, its quantity grows.
create function add_to_sales_bucket_v2(
  p_user_id uuid, p_company_id uuid, p_product_id uuid, p_quantity integer default 1, p_unit_price numeric default 0,
  p_discount_percent numeric default 0, p_session_id uuid default null, p_customer_id uuid default null,
  p_opportunity_id uuid default null, p_discount_amount numeric default null
) returns jsonb
language plpgsql as $$
declare
  product products;
  visit sales_sessions;
  price numeric;
  discount numeric;
  line sales_bucket;
begin
  select * into product from products where id = p_product_id and company_id = p_company_id and not is_deleted;
  if not found then
    raise exception 'This product is no longer in the catalogue.';
  end if;
  if coalesce(p_quantity, 0) < 1 then
    raise exception 'The quantity must be at least 1.';
  end if;
  -- Only one call at a time per salesperson. Two scans at once would otherwise each add a line.
  perform pg_advisory_xact_lock(hashtextextended('sales_bucket ' || p_user_id, 0));
  if p_session_id is not null then
    select * into visit from sales_sessions where id = p_session_id and company_id = p_company_id for update;
    if visit.status is distinct from 'active' then
      raise exception 'This session has ended. Choose the customer again; for a walk-in, press "Reopen" in My Sessions.';
    end if;
  end if;
  price := coalesce(nullif(p_unit_price, 0), product.selling_price, 0);
  discount := coalesce(p_discount_amount, round(price * p_quantity * coalesce(p_discount_percent, 0) / 100, 2));

  update sales_bucket set quantity = quantity + p_quantity, discount_amount = discount_amount + discount
  where id = (
    select id from sales_bucket
    where company_id = p_company_id and user_id = p_user_id and session_id is not distinct from p_session_id
      and status = 'active' and product_id = product.id and unit_price = price
    order by created_at limit 1)
  returning * into line;
  if not found then
    insert into sales_bucket (
      company_id, user_id, session_id, customer_id, opportunity_id, product_id, product_name, quantity, unit_price, cost_price,
      discount_amount)
    values (
      p_company_id, p_user_id, p_session_id, p_customer_id, coalesce(visit.opportunity_id, p_opportunity_id), product.id,
      product.name, p_quantity, price, coalesce(product.cost_price, 0), discount)
    returning * into line;
  end if;

  perform log_product_enquiry(
    p_company_id => p_company_id, p_product_id => product.id, p_action => 'added_to_bucket', p_session_id => p_session_id,
    p_customer_id => line.customer_id, p_quantity => p_quantity, p_unit_price => price, p_user_id => p_user_id);
  return jsonb_build_object(
    'success', true, 'bucket_id', line.id, 'requires_approval', internal.sales_line_needs_approval(line),
    'discount_percent', line.discount_percent, 'max_allowed_discount', line.max_discount_percent,
    'floor_price', line.floor_price, 'final_price', line.line_total, 'selling_price', product.selling_price,
    'unit_price_received', p_unit_price);
end $$;

create function get_sales_bucket_v2(p_user_id uuid, p_company_id uuid, p_session_id uuid default null) returns jsonb
language sql stable as $$
  with lines as (
    select b.created_at, b.id, b.is_custom, b.quantity, b.discount_amount, gross - b.discount_amount as line_total,
      internal.sales_line_needs_approval(b) as needs_approval, gross,
      jsonb_build_object(
        'id', b.id, 'product_id', b.product_id, 'product_name', b.product_name,
        'sku', coalesce(p.sku, c.sku), 'quantity', b.quantity, 'unit_price', b.unit_price,
        'discount_percent', b.discount_percent, 'discount_amount', b.discount_amount, 'line_total', gross - b.discount_amount,
        'requires_approval', internal.sales_line_needs_approval(b), 'image_url', p.image_url, 'tax_rate', p.tax_rate,
        'hsn_code', p.hsn_code, 'cost_price', b.cost_price, 'supplier_id', coalesce(p.supplier_id, c.supplier_id),
        'is_custom', b.is_custom, 'custom_data', case when b.is_custom then b.metadata end) as line
    from sales_bucket b
    cross join round(b.unit_price * b.quantity, 2) gross
    left join products p on p.id = b.product_id
    left join custom_products c on c.id = b.custom_product_id
    where b.company_id = p_company_id and b.user_id = p_user_id and b.status = 'active'
      and b.session_id is not distinct from p_session_id
  )
  select jsonb_build_object(
    'items', (select coalesce(jsonb_agg(line order by created_at, id), '[]') from lines),
    'totals', (
      select jsonb_build_object(
        'items_count', coalesce(sum(quantity), 0), 'products_count', count(*) filter (where not is_custom),
        'custom_count', count(*) filter (where is_custom), 'subtotal', coalesce(sum(gross), 0),
        'total_discount', coalesce(sum(discount_amount), 0), 'total', coalesce(sum(line_total), 0),
        'requires_approval', coalesce(bool_or(needs_approval), false))
      from lines),
    'session', (
      select jsonb_build_object('id', id, 'session_number', session_number, 'status', status, 'customer_id', customer_id)
      from sales_sessions where id = p_session_id and company_id = p_company_id),
    'customer', (
      select jsonb_build_object('id', c.id, 'code', c.code, 'name', c.name, 'phone', c.phone)
      from sales_sessions s join customers c on c.id = s.customer_id where s.id = p_session_id and s.company_id = p_company_id))
$$;

create function update_sales_bucket_item(
  p_bucket_item_id uuid, p_user_id uuid, p_company_id uuid, p_quantity integer default null,
  p_discount_percent numeric default null, p_discount_amount numeric default null
) returns jsonb
language plpgsql as $$
declare
  line sales_bucket;
begin
  if p_quantity < 1 then
    return internal.sales_refusal('The quantity must be at least 1.');
  end if;
  update sales_bucket set
    quantity = coalesce(p_quantity, quantity),
    discount_amount = coalesce(
      p_discount_amount, round(unit_price * coalesce(p_quantity, quantity) * p_discount_percent / 100, 2), discount_amount)
  where id = p_bucket_item_id and user_id = p_user_id and company_id = p_company_id and status = 'active'
  returning * into line;
  if not found then
    return internal.sales_refusal('This item is no longer in the cart.');
  end if;
  return jsonb_build_object(
    'success', true, 'requires_approval', internal.sales_line_needs_approval(line),
    'min_allowed', line.min_discount_percent, 'max_allowed', line.max_discount_percent);
end $$;

-- Removing a line twice succeeds, since the first answer may have been lost.
create function remove_sales_bucket_item(p_bucket_item_id uuid, p_user_id uuid, p_company_id uuid) returns jsonb
language plpgsql as $$
begin
  update sales_bucket set status = 'removed'
  where id = p_bucket_item_id and user_id = p_user_id and company_id = p_company_id;
  if not found then
    return internal.sales_refusal('This item is not in your cart.');
  end if;
  return '{"success": true}';
end $$;

create function clear_sales_bucket(p_user_id uuid, p_company_id uuid) returns jsonb
language sql as $$
  with cleared as (
    update sales_bucket set status = 'removed'
    where user_id = p_user_id and company_id = p_company_id and status = 'active'
    returning id)
  select jsonb_build_object('success', true, 'cleared', count(*)) from cleared
$$;

-- The first version of the cart's procedures, without sessions. The app's `firstCart.ts` calls them.
create function add_to_sales_bucket(
  p_user_id uuid, p_company_id uuid, p_product_id uuid, p_quantity integer default 1, p_unit_price numeric default 0,
  p_discount_percent numeric default 0
) returns jsonb
language sql as $$
  select add_to_sales_bucket_v2(p_user_id, p_company_id, p_product_id, p_quantity, p_unit_price, p_discount_percent)
$$;

create function get_sales_bucket(p_user_id uuid, p_company_id uuid) returns jsonb
language sql stable as $$
  select coalesce(jsonb_agg(jsonb_build_object(
    'id', b.id, 'productId', b.product_id, 'productName', b.product_name, 'quantity', b.quantity, 'unitPrice', b.unit_price,
    'subtotal', round(b.unit_price * b.quantity, 2), 'discountAmount', b.discount_amount,
    'taxAmount', round(b.line_total * coalesce(p.tax_rate, 0) / 100, 2),
    'total', b.line_total + round(b.line_total * coalesce(p.tax_rate, 0) / 100, 2),
    'discountApprovalRequired', internal.sales_line_needs_approval(b)) order by b.created_at, b.id), '[]')
  from sales_bucket b left join products p on p.id = b.product_id
  where b.company_id = p_company_id and b.user_id = p_user_id and b.status = 'active'
$$;
