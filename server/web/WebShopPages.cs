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

    const string PayPage = "/web-shop/pay";

    const string PaidPage = "page_shop_paid";
    const string CancelledPage = "page_shop_cancelled";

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
                turn.Require(
                    PaymentProcessor.MatchesHash(shopRequest.Token, turn.Account.Shop.Token),
                    "error_web_shop_token"
                );
                var shop = turn.Content.Tables.Shop;
                return new WebShopCatalogue
                {
                    Items =
                    [
                        .. shop
                            .Products.Concat(shop.Offers.Select(offer => offer.Record))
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
                var payment = turn.Account.Payments.Find(payment =>
                    PaymentProcessor.MatchesHash(shopRequest.Token, payment.Token)
                );
                turn.Require(
                    payment is { State: PaymentState.Open }
                        && turn.FindProductByKey(payment.Product)?.XSollaKey == shopRequest.Sku,
                    "error_web_shop_token"
                );
                return CreateOrderReply(turn, payment, StartOrder(turn, payment));
            }
        );

    [Page("POST", "/web-shop/order")]
    static WebReply GetOrderStatus(GameServer server, WebRequest request) =>
        HandleRequest(
            server,
            request,
            (turn, shopRequest) =>
            {
                var payment = turn.Account.Payments.Find(payment =>
                    PaymentProcessor.MatchesHash(shopRequest.Token, payment.Token)
                    && payment.Order == shopRequest.OrderId
                    && shopRequest.OrderId > 0
                );
                var order = CreateOrderReply(turn, payment ?? throw new Refusal("error_transaction_not_found"), null);
                // The game gives up on this order now, so it must not be paid later.
                if (order.Status == WebShopOrderStatus.Unseen)
                    payment.State = PaymentState.Cancelled;
                return order;
            }
        );

    static decimal GetDollarPrice(PremiumStore product) =>
        decimal.Parse(product.XsollaPrice[1..], CultureInfo.InvariantCulture);

    /// <returns>The secret for the order's page.</returns>
    static string StartOrder(Turn turn, Payment payment)
    {
        payment.Order = turn.Account.Payments.Max(other => other.Order) + 1;
        payment.Begun = turn.UnixNow;
        return turn.CreateSecret(out payment.Key);
    }

    static WebShopOrder CreateOrderReply(Turn turn, Payment payment, string? secret) =>
        new()
        {
            Id = payment.Order,
            Page = secret == null ? null : $"http://{turn.Server.Address}{PayPage}?order={secret}",
            Status = GetPaymentStatus(turn, payment),
        };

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

    static bool IsExpired(Turn turn, Payment payment) => turn.UnixNow - payment.Begun >= OrderLifetimeSeconds;

    static WebReply HandleRequest(GameServer server, WebRequest request, Func<Turn, WebShopRequest, object> handler)
    {
        var shopRequest = request.ReadJson<WebShopRequest>();
        if (server.FindPlayerIdBySecret(shopRequest.Token) is not (> 0 and var player))
            return CreateErrorReply("error_web_shop_token");
        try
        {
            return WebReply.FromRecord(server.RunTurn(player, turn => handler(turn, shopRequest)));
        }
        catch (Refusal refusal)
        {
            return CreateErrorReply(refusal.Error);
        }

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
                payment.Seen = turn.UnixNow;
                payment.Left = 0;
                var product = turn.FindProductByKey(payment.Product) ?? throw new Refusal("error_not_in_shop");
                var texts = turn.Texts;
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
                payment.Left = turn.UnixNow;
                return new(200, "text/plain", []);
            }
        );

    static WebReply HandleOrderRequest(
        GameServer server,
        WebRequest request,
        string? secret,
        Func<Turn, Payment, WebReply> handler
    )
    {
        int player = server.FindPlayerIdBySecret(secret);
        if (player <= 0)
            return CreateUnknownOrderPage(server.WebSessions.GetTexts(request));
        return server.RunTurn(
            player,
            turn =>
                turn.Account.Payments.Find(payment => PaymentProcessor.MatchesHash(secret, payment.Key)) switch
                {
                    null => CreateUnknownOrderPage(turn.Texts),
                    { State: PaymentState.Delivered or PaymentState.Charged } => WebPage.CreateFromTexts(
                        turn.Texts,
                        PaidPage
                    ),
                    var payment when payment.State == PaymentState.Cancelled || IsExpired(turn, payment) =>
                        WebPage.CreateFromTexts(turn.Texts, CancelledPage),
                    var payment => handler(turn, payment),
                }
        );
    }

    static WebReply CreateUnknownOrderPage(Texts texts) => WebPage.CreateFromTexts(texts, "page_shop_unknown", 404);

    // ---- the store page ----

    [Page("GET", "/store")]
    static WebReply GetStorePage(GameServer server, WebRequest request)
    {
        int player = server.WebSessions.GetPlayer(request);
        if (player <= 0)
            return WebPage.CreateFromTexts(server.WebSessions.GetTexts(request), "page_shop_stranger", 403);
        return server.RunTurn(
            player,
            turn =>
            {
                var lines = turn.GetStaticProducts().Select(product => CreateProductRow(turn, product)).ToList();
                return WebPage.Create(
                    turn.Texts,
                    turn.Texts["page_shop.title"],
                    $"""
                    {CreatePlayMoneyNotice(turn.Texts)}
                    <form method="post"><table>{lines}</table></form>
                    """
                );
            }
        );
    }

    [Page("POST", "/store")]
    static WebReply BuyProduct(GameServer server, WebRequest request)
    {
        int player = server.WebSessions.GetPlayer(request);
        if (player <= 0)
            return WebReply.Redirect("/store");
        return server.RunTurn(
            player,
            turn =>
            {
                var product =
                    turn.FindProduct(request.GetFormValue("product"), isOffer: false)
                    ?? throw new Refusal("error_not_in_shop");
                return WebReply.Redirect($"{PayPage}?order={StartOrder(turn, turn.StartPayment(product, "SITE"))}");
            }
        );
    }

    static FormattableString CreateProductRow(Turn turn, PremiumStore product)
    {
        var texts = turn.Texts;
        var goods = FormatGoods(texts, [.. product.Reward, .. product.BonusReward]);
        return $"""
            <tr><td><b>{texts[product.Name]}</b>{goods}</td><td>{product.XsollaPrice}</td>
            <td><button name="product" value="{product.StoreKey}">{texts["page_shop.buy"]}</button></td></tr>
            """;
    }

    static FormattableString FormatGoods(Texts texts, List<ShortItemDto> goods) =>
        $"<p>{string.Join(", ", goods.GroupBy(gift => gift.Id).Select(same => FormatAmount(texts, same.First(), same.Sum(gift => gift.Value))))}</p>";

    static string FormatAmount(Texts texts, ShortItemDto item, long count)
    {
        string name = texts[item.Id + ".name"];
        return item.Type is Game.Player.ItemType.PREMIUM or Game.Player.ItemType.SUPER_PREMIUM
            ? texts.Format("page_shop.days", name, count / 1440)
            : texts.Format("page_shop.amount", name, count);
    }

    // ---- banners ----

    [Page("GET", "/banners/")]
    static WebReply GetBanner(GameServer server, WebRequest request) =>
        server.Content.FindPublicFile(request.Path[1..]) is { } file
            ? new(200, "application/octet-stream", [], file)
            : WebReply.Error(404, "No such banner.");
}
