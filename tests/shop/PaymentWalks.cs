/*
 * Plays purchases for real money, fetching the store's web pages by direct calls to the server's
 * Answer method. The constructor loads the "middle" save and starts the game; a test then taps in
 * the shop, reads a page with Open, submits forms with Send or Press, and compares the gem
 * balance. Only Open stores the visit that the server hands out, and later requests carry it, so a
 * page has to be opened before a form is sent.
 */
namespace Korvo.Tests.Shop;

using System.Text;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Payment;
using Korvo.UI;

/// <summary>Purchases for real money, with a browser that is played over HTTP. Whatever happens, what is paid comes once, and what is not does not.</summary>
[Collection(nameof(OneClient))]
public sealed class PaymentWalks : IDisposable
{
    readonly Browser _browser = new();
    readonly Pair _pair;
    readonly Driver _game;
    string _visit;

    public PaymentWalks()
    {
        _pair = new Pair(new InlineServer(content: BuiltContent.Game));
        SavedGame.Named("middle").Load(_pair);
        _game = new Driver(_pair.Play()).Rest();
    }

    public void Dispose()
    {
        _pair.Dispose();
        _browser.Dispose();
    }

    long Gems => _pair.Get<PlayerCurrencies>().RubyCount;
    static TimeSpan Seconds(double count) => TimeSpan.FromSeconds(count);
    OfferStorePurchaseItem Offer => _pair.Get<ShopStorage>().Offers.First(offer => !offer.IsDoubleOfferItem);

    /// <summary>The page that the game has opened last, or one to which that leads.</summary>
    string Open(string address = null)
    {
        // Without an address this takes the last one the browser recorded, so the game must have
        // opened a page before. Redirects are followed by recursion until a reply has no Location.
        var reply = _pair.Server.Game.Answer(new("GET", new(address ?? _browser.Opened[^1]), null) { Visit = _visit });
        _visit = reply.Visit ?? _visit;
        return reply.Location != null ? Open("http://127.0.0.1:9095" + reply.Location) : Encoding.UTF8.GetString(reply.Body);
    }

    string Send(string address, string form)
    {
        var reply = _pair.Server.Game.Answer(new("POST", new(address), Encoding.UTF8.GetBytes(form)) { Visit = _visit });
        return reply.Location ?? Encoding.UTF8.GetString(reply.Body);
    }

    /// <summary>
    /// The order is whatever follows "order=" in the address; an address without that part fails
    /// with an index error.
    /// </summary>
    string Press(string button, string address = null) =>
        Send("http://127.0.0.1:9095/web-shop/pay", $"order={(address ?? _browser.Opened[^1]).Split("order=")[1]}&do={button}");

    void BeginOffer()
    {
        string name = Offer.ItemNameLocalized;
        _game.Tap("Shop").Tap("Offers").Tap($"{name}").Wait(Seconds(3));
    }

    void End(params string[] expected)
    {
        Agreement.Check(_pair);
        Walk.CheckLogs(_pair, expected);
    }

    [Fact]
    public void Gems_are_chosen_and_paid_on_the_store_page()
    {
        long gems = Gems;
        _game.Tap("Shop").Tap("Gems").Tap("4.99 USD");
        Assert.Equal("ShopScreenNode", Sight.Node);
        Assert.Contains("No real money", Open());
        string page = "http://127.0.0.1:9095" + Send("http://127.0.0.1:9095/store", "product=gems_2");
        Assert.Contains("$4.99", Open(page));
        Assert.Contains("Thank you", Press("pay", page));
        // The same order is paid a second time. The page thanks again, but the balance below may
        // rise by 440 only once.
        Assert.Contains("Thank you", Press("pay", page));
        _game.Wait(Seconds(2)).See("Gems bought").Tap("Collect");
        Assert.Equal(gems + 440, Gems);
        End();
    }
}
