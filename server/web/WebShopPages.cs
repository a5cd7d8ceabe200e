/*
 * Lets a player order premium products with play money, either from the game or from the store
 * page. The game asks for the catalogue, starts an order for a payment that is already open, and
 * then polls its status; the store page starts the payment itself and redirects the browser. Both
 * ways lead through StartOrder to the payment page, whose address carries a secret. The state
 * lives in the account's Payment records: Order, Begun and Key are set when an order starts, Seen
 * and Left follow the browser, and State settles the result. Handlers run inside a turn of the
 * player to whom the request's token or secret belongs.
 */
namespace Korvo.LocalServer;

using System.Globalization;
using Korvo.Game.DTO;
using Korvo.Game.Shop;
using Korvo.Payment;

/// <summary>
/// Simulates the web shop: the requests of the game, the page on which an order is paid, and the store page with its
/// products. No real money is involved, and both pages say so.
/// </summary>
static class WebShopPages
{
    /// <summary>Seconds after which an order ends if its page was never opened.</summary>
    const int OpenTimeoutSeconds = 60;

    /// <summary>Seconds for which a closed page can still come back, because it may only be reloading.</summary>
    const int ReloadSeconds = 3;

    /// <summary>Seconds after which every order ends.</summary>
    const int OrderLifetimeSeconds = 15 * 60;

    /// <summary>
    /// A constant because the attributes of the GET and POST handlers need it at compile time. The
    /// addresses given to the game and to the browser are built from it too.
    /// </summary>
    const string PayPage = "/web-shop/pay";

    /// <summary>
    /// Premium time is counted in minutes, so FormatAmount divides by this to show days.
    /// </summary>
    const int MinutesPerDay = 24 * 60;

    /// <summary>
    /// SubmitPayment and HandleOrderRequest share these two pages, so submitting or reloading a
    /// settled order shows the same result again.
    /// </summary>
    const string PaidPage = "page_shop_paid";
    const string CancelledPage = "page_shop_cancelled";

    /// <summary>
    /// Returned as a FormattableString so that WebPage inserts it as HTML. A plain string would be
    /// escaped, and its tags would show as text.
    /// </summary>
    static FormattableString CreatePlayMoneyNotice(Texts texts) =>
        $"<p><small>{texts["page_shop.play_money"]}</small></p>";

    // ---- requests of the game ----

    [Page("POST", "/web-shop/packages")]
    static WebReply GetCatalogue(GameServer server, WebRequest request) =>
        HandleRequest(
            server,
            request,
            (turn, shopRequest) =>
            {
                // Finding a player by the token does not tell which kind of secret it was, because
                // payment tokens and page secrets are looked up the same way. The catalogue needs
                // the token of the account's shop.
                bool isTokenValid = PaymentProcessor.MatchesHash(shopRequest.Token, turn.Account.Shop.Token);
                turn.Require(isTokenValid, "error_web_shop_token");

                var shop = turn.Content.Tables.Shop;
                // Offers follow the products in one list, and paging counts across both. With 10
                // products, offset 8 and limit 4 give the last two products and the first two
                // offers.
                var products = shop.Products.Concat(shop.Offers.Select(offer => offer.Record));
                // The price goes out twice: Amount is text in the format of the player's culture,
                // Value is the plain number.
                return new WebShopCatalogue
                {
                    Items =
                    [
                        .. products
                            .Skip(shopRequest.Offset)
                            .Take(shopRequest.Limit)
                            .Select(product => new WebShopItem
                            {
                                Sku = product.XSollaKey,
                                Name = product.StoreKey,
                                Description = "",
                                Price = new()
                                {
                                    Amount = GetDollarPrice(product).ToString(turn.Texts.Culture),
                                    Value = GetDollarPrice(product),
                                    Currency = "USD",
                                },
                            }),
                    ],
                };
            }
        );

    [Page("POST", "/web-shop/orders")]
    static WebReply CreateOrder(GameServer server, WebRequest request) =>
        HandleRequest(
            server,
            request,
            (turn, shopRequest) =>
            {
                // Here the token is that of a single payment, unlike the catalogue's token, so it
                // also determines the product.
                var payment = turn.Account.Payments.Find(payment =>
                    PaymentProcessor.MatchesHash(shopRequest.Token, payment.Token)
                );
                // The pattern fails for null as well, so an unknown token and a payment that is no
                // longer open get the same error.
                turn.Require(payment is { State: PaymentState.Open }, "error_web_shop_token");
                var product = turn.FindProductByKey(payment.Product);
                turn.Require(product?.XSollaKey == shopRequest.Sku, "error_web_shop_token");

                // The secret must be passed on now: the payment keeps just its hash, so the
                // address of the page cannot be built again later.
                string secret = StartOrder(turn, payment);
                return CreateOrderReply(turn, payment, secret);
            }
        );

    [Page("POST", "/web-shop/order")]
    static WebReply GetOrderStatus(GameServer server, WebRequest request) =>
        HandleRequest(
            server,
            request,
            (turn, shopRequest) =>
            {
                // Orders are numbered from 1, so the check for a positive id keeps out payments
                // whose order was never started. The token must match too, because order numbers
                // are unique only within an account.
                var payment =
                    turn.Account.Payments.Find(payment =>
                        PaymentProcessor.MatchesHash(shopRequest.Token, payment.Token)
                        && payment.Order == shopRequest.OrderId
                        && shopRequest.OrderId > 0
                    ) ?? throw new Refusal("error_transaction_not_found");
                // The status is taken before the state changes, so this reply still says Unseen.
                // Later requests for the same order get Closed.
                var order = CreateOrderReply(turn, payment, secret: null);
                // The game gives up on this order now, so it must not be paid later.
                if (order.Status == WebShopOrderStatus.Unseen)
                    payment.State = PaymentState.Cancelled;
                return order;
            }
        );

    /// <summary>
    /// Skips the currency sign, so "$4.99" becomes 4.99. The invariant culture reads the point as
    /// the decimal separator whatever the language of the system.
    /// </summary>
    static decimal GetDollarPrice(PremiumStore product) =>
        decimal.Parse(product.XsollaPrice[1..], CultureInfo.InvariantCulture);

    /// <returns>The secret for the order's page.</returns>
    static string StartOrder(Turn turn, Payment payment)
    {
        int lastOrder = turn.Account.Payments.Max(other => other.Order); // never empty: it contains this payment
        // With orders 0, 3 and 1 in the account, the next one is 4. Starting a payment again gives
        // it a new number and key, so its previous id and page address no longer match.
        payment.Order = lastOrder + 1;
        payment.Begun = turn.UnixNow;
        string secret = turn.CreateSecret(hash: out payment.Key);
        return secret;
    }

    /// <param name="secret">The secret for the order's page; null if the client has its address already.</param>
    static WebShopOrder CreateOrderReply(Turn turn, Payment payment, string? secret) =>
        new()
        {
            Id = payment.Order,
            Page = secret == null ? null : $"http://{turn.Server.Address}{PayPage}?order={secret}",
            Status = GetPaymentStatus(turn, payment),
        };

    /// <summary>
    /// The order of the cases matters: a settled state wins over any timeout, so a paid order stays
    /// Paid after it expires. For an order begun at 1000 and never opened, the status is Open at
    /// 1059 and Unseen at 1060. If its page was opened and then left at 1100, it is still Open at
    /// 1102 and Closed at 1103, unless the page was loaded again and reset Left.
    /// </summary>
    static WebShopOrderStatus GetPaymentStatus(Turn turn, Payment payment) =>
        payment switch
        {
            { State: PaymentState.Delivered or PaymentState.Charged } => WebShopOrderStatus.Paid,
            { State: PaymentState.Cancelled } => WebShopOrderStatus.Closed,
            { Seen: 0 } => turn.UnixNow - payment.Begun < OpenTimeoutSeconds
                ? WebShopOrderStatus.Open
                : WebShopOrderStatus.Unseen,
            { Left: > 0 } when turn.UnixNow - payment.Left >= ReloadSeconds => WebShopOrderStatus.Closed,
            _ => IsExpired(turn, payment) ? WebShopOrderStatus.Closed : WebShopOrderStatus.Open,
        };

    /// <summary>
    /// Counts from the start of the order, not from the opening of its page: an order begun at 1000
    /// expires at 1900.
    /// </summary>
    static bool IsExpired(Turn turn, Payment payment) => turn.UnixNow - payment.Begun >= OrderLifetimeSeconds;

    /// <summary>
    /// Runs a request of the game as a turn of the token's owner and returns the handler's record
    /// as JSON. The handler must still check what the token is for. It can throw a Refusal to send
    /// an error.
    /// </summary>
    static WebReply HandleRequest(GameServer server, WebRequest request, Func<Turn, WebShopRequest, object> handler)
    {
        // Stands outside the try block, so a Refusal for an unreadable body goes to the caller and
        // does not become a WebShopError.
        var shopRequest = request.ReadJson<WebShopRequest>();
        int player = server.FindPlayerIdBySecret(shopRequest.Token);
        if (player == 0)
            return CreateErrorReply("error_web_shop_token");

        try
        {
            return WebReply.FromRecord(server.RunTurn(player, turn => handler(turn, shopRequest)));
        }
        catch (Refusal refusal)
        {
            return CreateErrorReply(refusal.Error);
        }

        // The message is the key of a text, not a translated sentence. FromRecord sets status 200,
        // which is replaced here.
        WebReply CreateErrorReply(string error) =>
            WebReply.FromRecord(new WebShopError { Type = "Refused", Message = error }) with
            {
                Status = 403,
            };
    }

    // ---- the payment page ----

    [Page("GET", PayPage)]
    static WebReply GetPaymentPage(GameServer server, WebRequest request) =>
        HandleOrderRequest(
            server,
            request,
            request.GetQueryValue("order"),
            (turn, payment) =>
            {
                // From now on the order is no longer subject to the short timeout for unopened
                // pages.
                payment.Seen = turn.UnixNow;
                // A reload first reports the page as left and then loads it again. Clearing the
                // time here keeps the order open.
                payment.Left = 0;
                var product = turn.FindProductByKey(payment.Product) ?? throw new Refusal("error_not_in_shop");
                var texts = turn.Texts;
                // Submitting the form also hides the page, so isSent stops the script from
                // reporting it as left. Otherwise the report carries the form's fields, including
                // the hidden order secret that OnPaymentPageClosed reads. The script has to do
                // without braces, because this interpolated string would take them for inserted
                // values.
                return WebPage.Create(
                    texts,
                    texts[product.Name],
                    $"""
                    {FormatGoods(texts, payment.Goods)}
                    <h2>{product.XsollaPrice}</h2>
                    {CreatePlayMoneyNotice(texts)}
                    <form method="post"><input type="hidden" name="order" value="{request.GetQueryValue("order")}">
                    <button name="do" value="pay">{texts["page_shop.pay"]}</button>
                    <button class="quiet" name="do" value="cancel">{texts["page_shop.cancel"]}</button></form>
                    <script>
                    let isSent = false;
                    document.forms[0].onsubmit = () => isSent = true;
                    onpagehide = () => isSent || navigator.sendBeacon('/web-shop/left', new URLSearchParams(new FormData(document.forms[0])));
                    </script>
                    """
                );
            }
        );

    [Page("POST", PayPage)]
    static WebReply SubmitPayment(GameServer server, WebRequest request) =>
        HandleOrderRequest(
            server,
            request,
            request.GetFormValue("order"),
            (turn, payment) =>
            {
                // The browser sends the value of the button that was pressed. Anything but "pay",
                // even a missing field, cancels the payment.
                if (request.GetFormValue("do") != "pay")
                {
                    turn.CancelPayment(payment);
                    return WebPage.CreateFromTexts(turn.Texts, CancelledPage);
                }
                turn.DeliverPayment(payment);
                return WebPage.CreateFromTexts(turn.Texts, PaidPage);
            }
        );

    /// <summary>Sent when the payment page is closed or reloaded.</summary>
    [Page("POST", "/web-shop/left")]
    static WebReply OnPaymentPageClosed(GameServer server, WebRequest request) =>
        HandleOrderRequest(
            server,
            request,
            request.GetFormValue("order"),
            (turn, payment) =>
            {
                // Just notes the time. GetPaymentStatus decides later whether the page has stayed
                // away long enough to count as closed.
                payment.Left = turn.UnixNow;
                return new(200, "text/plain", []);
            }
        );

    /// <summary>Finds an order by the secret in its address, and calls the handler if it can still be paid.</summary>
    static WebReply HandleOrderRequest(
        GameServer server,
        WebRequest request,
        string? orderSecret,
        Func<Turn, Payment, WebReply> handler
    )
    {
        // The secret alone identifies the player, so the payment page also works in a browser
        // without a session.
        int player = server.FindPlayerIdBySecret(orderSecret);
        // Without a player there is no turn to take texts from, so the language comes from the
        // session or the browser.
        if (player == 0)
            return CreateUnknownOrderPage(server.WebSessions.GetTexts(request));

        return server.RunTurn(
            player,
            turn =>
            {
                var payment = turn.Account.Payments.Find(payment =>
                    PaymentProcessor.MatchesHash(orderSecret, payment.Key)
                );
                // The secret may belong to the player and still not be the key of a payment, for
                // example if it is a shop token.
                if (payment == null)
                    return CreateUnknownOrderPage(turn.Texts);
                // Answering here keeps a second submission from delivering the goods again.
                if (payment.State is PaymentState.Delivered or PaymentState.Charged)
                    return WebPage.CreateFromTexts(turn.Texts, PaidPage);
                if (payment.State == PaymentState.Cancelled || IsExpired(turn, payment))
                    return WebPage.CreateFromTexts(turn.Texts, CancelledPage);
                return handler(turn, payment);
            }
        );
    }

    static WebReply CreateUnknownOrderPage(Texts texts) => WebPage.CreateFromTexts(texts, "page_shop_unknown", 404);

    // ---- the store page ----

    [Page("GET", "/store")]
    static WebReply GetStorePage(GameServer server, WebRequest request)
    {
        if (server.WebSessions.FindPlayer(request) is not { } player)
            return WebPage.CreateFromTexts(server.WebSessions.GetTexts(request), "page_shop_stranger", status: 403);

        return server.RunTurn(
            player,
            turn =>
            {
                // The rows must stay FormattableStrings, because WebPage inserts a list of those
                // as HTML. One form surrounds the whole table, and the pressed button names the
                // product.
                var rows = turn.GetStaticProducts().Select(product => CreateProductRow(turn, product)).ToList();
                return WebPage.Create(
                    turn.Texts,
                    turn.Texts["page_shop.title"],
                    $"""
                    {CreatePlayMoneyNotice(turn.Texts)}
                    <form method="post"><table>{rows}</table></form>
                    """
                );
            }
        );
    }

    [Page("POST", "/store")]
    static WebReply BuyProduct(GameServer server, WebRequest request)
    {
        // The redirect makes the browser load the store page with GET, which then explains that
        // the reader is not signed in.
        if (server.WebSessions.FindPlayer(request) is not { } player)
            return WebReply.Redirect("/store");

        return server.RunTurn(
            player,
            turn =>
            {
                // The form sends the StoreKey that CreateProductRow put on the button. It comes
                // from the browser, so it is looked up again and refused if there is no such
                // product.
                var product =
                    turn.FindProduct(request.GetFormValue("product"), isOffer: false)
                    ?? throw new Refusal("error_not_in_shop");
                var payment = turn.StartPayment(product, storeType: "SITE"); // none of the client's stores
                string orderSecret = StartOrder(turn, payment);
                // Status 303 makes the browser fetch the payment page with GET, so reloading that
                // page does not start another payment.
                return WebReply.Redirect($"{PayPage}?order={orderSecret}");
            }
        );
    }

    static FormattableString CreateProductRow(Turn turn, PremiumStore product)
    {
        var texts = turn.Texts;
        // Reward and bonus are joined first, so that FormatGoods adds up an item that occurs in
        // both.
        var goods = FormatGoods(texts, [.. product.Reward, .. product.BonusReward]);
        return $"""
            <tr><td><b>{texts[product.Name]}</b>{goods}</td><td>{product.XsollaPrice}</td>
            <td><button name="product" value="{product.StoreKey}">{texts["page_shop.buy"]}</button></td></tr>
            """;
    }

    /// <summary>
    /// Lists each item once with its total, in the order of first appearance: 100 gems, 1 key and
    /// 50 gems become 150 gems and 1 key. The joined text is a plain string, so WebPage escapes the
    /// names.
    /// </summary>
    static FormattableString FormatGoods(Texts texts, List<ShortItemDto> goods)
    {
        var amounts =
            from good in goods
            group good by good.Id into same
            select FormatAmount(texts, same.First(), totalCount: same.Sum(good => good.Value));
        return $"<p>{string.Join(", ", amounts)}</p>";
    }

    static string FormatAmount(Texts texts, ShortItemDto item, long totalCount)
    {
        string name = texts[item.Id + ".name"];
        bool isPremiumTime = item.Type is Game.Player.ItemType.PREMIUM or Game.Player.ItemType.SUPER_PREMIUM;
        // Whole days are shown and the rest is dropped: 4320 minutes give 3 days, and 1500 give 1.
        return isPremiumTime
            ? texts.Format("page_shop.days", name, totalCount / MinutesPerDay)
            : texts.Format("page_shop.amount", name, totalCount);
    }

    // ---- banners ----

    [Page("GET", "/banners/")]
    static WebReply GetBanner(GameServer server, WebRequest request) =>
        server.Content.FindPublicFile(request.Path[1..]) is { } file
            ? new(200, "application/octet-stream", [], file)
            : WebReply.Error(404, "No such banner.");
}
