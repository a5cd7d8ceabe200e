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
    const int Patience = 60;

    /// <summary>Seconds for which a closed page can still come back, because it may only be reloading.</summary>
    const int ReloadTime = 3;

    /// <summary>Seconds after which every order ends.</summary>
    const int Lifetime = 15 * 60;

    const string PayPage = "/web-shop/pay";

    const string PaidPage = "page_shop_paid";
    const string CancelledPage = "page_shop_cancelled";

    static FormattableString Notice(Texts texts) => $"<p><small>{texts["page_shop.play_money"]}</small></p>";

    // ---- requests of the game ----

    [Page("POST", "/web-shop/packages")]
    static WebReply Packages(GameServer server, WebRequest request) =>
        Answer(
            server,
            request,
            (turn, wish) =>
            {
                turn.Require(Checkout.Opens(wish.Token, turn.Account.Shop.Token), "error_web_shop_token");
                var shop = turn.Content.Rules.Shop;
                return new WebShopCatalogue
                {
                    Items =
                    [
                        .. shop
                            .Products.Concat(shop.Offers.Select(offer => offer.Record))
                            .Skip(wish.Offset)
                            .Take(wish.Limit)
                            .Select(product => new WebShopItem
                            {
                                Sku = product.XSollaKey,
                                Name = product.StoreKey,
                                Description = "",
                                Price = new()
                                {
                                    Amount = Dollars(product).ToString(turn.Texts.Culture),
                                    Value = Dollars(product),
                                    Currency = "USD",
                                },
                            }),
                    ],
                };
            }
        );

    [Page("POST", "/web-shop/orders")]
    static WebReply NewOrder(GameServer server, WebRequest request) =>
        Answer(
            server,
            request,
            (turn, wish) =>
            {
                var payment = turn.Account.Payments.Find(payment => Checkout.Opens(wish.Token, payment.Token));
                turn.Require(
                    payment is { State: PaymentState.Open }
                        && turn.KnownProduct(payment.Product)?.XSollaKey == wish.Sku,
                    "error_web_shop_token"
                );
                return Describe(turn, payment, Order(turn, payment));
            }
        );

    [Page("POST", "/web-shop/order")]
    static WebReply State(GameServer server, WebRequest request) =>
        Answer(
            server,
            request,
            (turn, wish) =>
            {
                var payment = turn.Account.Payments.Find(payment =>
                    Checkout.Opens(wish.Token, payment.Token) && payment.Order == wish.OrderId && wish.OrderId > 0
                );
                var order = Describe(turn, payment ?? throw new Refusal("error_transaction_not_found"), null);
                // The game gives up on this order now, so it must not be paid later.
                if (order.Status == WebShopOrderStatus.Unseen)
                    payment.State = PaymentState.Cancelled;
                return order;
            }
        );

    static decimal Dollars(PremiumStore product) =>
        decimal.Parse(product.XsollaPrice[1..], CultureInfo.InvariantCulture);

    /// <returns>The secret for the order's page.</returns>
    static string Order(Turn turn, Payment payment)
    {
        payment.Order = turn.Account.Payments.Max(other => other.Order) + 1;
        payment.Begun = turn.UnixNow;
        return turn.NewSecret(out payment.Key);
    }

    static WebShopOrder Describe(Turn turn, Payment payment, string? secret) =>
        new()
        {
            Id = payment.Order,
            Page = secret == null ? null : $"http://{turn.Server.Address}{PayPage}?order={secret}",
            Status = StatusOf(turn, payment),
        };

    static WebShopOrderStatus StatusOf(Turn turn, Payment payment) =>
        payment switch
        {
            { State: PaymentState.Delivered or PaymentState.Charged } => WebShopOrderStatus.Paid,
            { State: PaymentState.Cancelled } => WebShopOrderStatus.Closed,
            { Seen: 0 } => turn.UnixNow - payment.Begun < Patience
                ? WebShopOrderStatus.Open
                : WebShopOrderStatus.Unseen,
            { Left: > 0 } when turn.UnixNow - payment.Left >= ReloadTime => WebShopOrderStatus.Closed,
            _ => IsOver(turn, payment) ? WebShopOrderStatus.Closed : WebShopOrderStatus.Open,
        };

    static bool IsOver(Turn turn, Payment payment) => turn.UnixNow - payment.Begun >= Lifetime;

    static WebReply Answer(GameServer server, WebRequest request, Func<Turn, WebShopRequest, object> answer)
    {
        var wish = request.Read<WebShopRequest>();
        if (server.OwnerOf(wish.Token) is not (> 0 and var player))
            return Refuse("error_web_shop_token");
        try
        {
            return WebReply.Of(server.RunTurn(player, turn => answer(turn, wish)));
        }
        catch (Refusal refusal)
        {
            return Refuse(refusal.Error);
        }

        WebReply Refuse(string error) =>
            WebReply.Of(new WebShopError { Type = "Refused", Message = error }) with
            {
                Status = 403,
            };
    }

    // ---- the payment page ----

    [Page("GET", PayPage)]
    static WebReply Pay(GameServer server, WebRequest request) =>
        OnOrder(
            server,
            request,
            request.Query("order"),
            (turn, payment) =>
            {
                payment.Seen = turn.UnixNow;
                payment.Left = 0;
                var product = turn.KnownProduct(payment.Product) ?? throw new Refusal("error_not_in_shop");
                var texts = turn.Texts;
                return WebPage.Show(
                    texts,
                    texts[product.Name],
                    $"""
                    {Goods(texts, payment.Goods)}
                    <h2>{product.XsollaPrice}</h2>
                    {Notice(texts)}
                    <form method="post"><input type="hidden" name="order" value="{request.Query("order")}">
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
    static WebReply Answered(GameServer server, WebRequest request) =>
        OnOrder(
            server,
            request,
            request.Form("order"),
            (turn, payment) =>
            {
                if (request.Form("do") != "pay")
                {
                    turn.CallOff(payment);
                    return WebPage.Tell(turn.Texts, CancelledPage);
                }
                turn.Deliver(payment);
                return WebPage.Tell(turn.Texts, PaidPage);
            }
        );

    /// <summary>Sent when the payment page is closed or reloaded.</summary>
    [Page("POST", "/web-shop/left")]
    static WebReply Left(GameServer server, WebRequest request) =>
        OnOrder(
            server,
            request,
            request.Form("order"),
            (turn, payment) =>
            {
                payment.Left = turn.UnixNow;
                return new(200, "text/plain", []);
            }
        );

    static WebReply OnOrder(GameServer server, WebRequest request, string? secret, Func<Turn, Payment, WebReply> answer)
    {
        int player = server.OwnerOf(secret);
        if (player <= 0)
            return Unknown(server.Visitors.TextsFor(request));
        return server.RunTurn(
            player,
            turn =>
                turn.Account.Payments.Find(payment => Checkout.Opens(secret, payment.Key)) switch
                {
                    null => Unknown(turn.Texts),
                    { State: PaymentState.Delivered or PaymentState.Charged } => WebPage.Tell(turn.Texts, PaidPage),
                    var payment when payment.State == PaymentState.Cancelled || IsOver(turn, payment) => WebPage.Tell(
                        turn.Texts,
                        CancelledPage
                    ),
                    var payment => answer(turn, payment),
                }
        );
    }

    static WebReply Unknown(Texts texts) => WebPage.Tell(texts, "page_shop_unknown", 404);

    // ---- the store page ----

    [Page("GET", "/store")]
    static WebReply Store(GameServer server, WebRequest request)
    {
        int player = server.Visitors.Who(request);
        if (player <= 0)
            return WebPage.Tell(server.Visitors.TextsFor(request), "page_shop_stranger", 403);
        return server.RunTurn(
            player,
            turn =>
            {
                var lines = turn.StaticProducts().Select(product => Line(turn, product)).ToList();
                return WebPage.Show(
                    turn.Texts,
                    turn.Texts["page_shop.title"],
                    $"""
                    {Notice(turn.Texts)}
                    <form method="post"><table>{lines}</table></form>
                    """
                );
            }
        );
    }

    [Page("POST", "/store")]
    static WebReply Choose(GameServer server, WebRequest request)
    {
        int player = server.Visitors.Who(request);
        if (player <= 0)
            return WebReply.GoTo("/store");
        return server.RunTurn(
            player,
            turn =>
            {
                var product =
                    turn.FindProduct(request.Form("product"), isOffer: false) ?? throw new Refusal("error_not_in_shop");
                return WebReply.GoTo($"{PayPage}?order={Order(turn, turn.BeginPayment(product, "SITE"))}");
            }
        );
    }

    static FormattableString Line(Turn turn, PremiumStore product)
    {
        var texts = turn.Texts;
        var goods = Goods(texts, [.. product.Reward, .. product.BonusReward]);
        return $"""
            <tr><td><b>{texts[product.Name]}</b>{goods}</td><td>{product.XsollaPrice}</td>
            <td><button name="product" value="{product.StoreKey}">{texts["page_shop.buy"]}</button></td></tr>
            """;
    }

    static FormattableString Goods(Texts texts, List<ShortItemDto> goods) =>
        $"<p>{string.Join(", ", goods.GroupBy(gift => gift.Id).Select(same => Amount(texts, same.First(), same.Sum(gift => gift.Value))))}</p>";

    static string Amount(Texts texts, ShortItemDto gift, long count)
    {
        string name = texts[gift.Id + ".name"];
        return gift.Type is Game.Player.ItemType.PREMIUM or Game.Player.ItemType.SUPER_PREMIUM
            ? texts.Fill("page_shop.days", name, count / 1440)
            : texts.Fill("page_shop.amount", name, count);
    }

    // ---- banners ----

    [Page("GET", "/banners/")]
    static WebReply Banner(GameServer server, WebRequest request) =>
        server.Content.Find(request.Path[1..]) is { } file
            ? new(200, "application/octet-stream", [], file)
            : WebReply.Error(404, "No such banner.");
}
