/*
 * Drives the popup that sells phoenix blood through a paid purchase, one the player cannot afford,
 * and one cancelled while maintenance approaches. Each test plays inside the callback given to a
 * PlaySession, opens the popup by a UI message and then checks the current screen and the
 * balances. Screen is static, and the shared xunit collection keeps its tests from running side by
 * side. The last test binds a shop controller built on SlowStore before it opens the popup.
 */
namespace Korvo.Tests.Shop;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Payment;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The popup that sells phoenix blood, which heals the squad in the labyrinth.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class BloodPopupTests
{
    const string Popup = "LabyrinthBuyBloodPopupNode";
    /// <summary>
    /// Localization keys, not button texts: they go through Translate before Tap, which presses a
    /// button by its visible label.
    /// </summary>
    const string Spend = "use_ruby_popup_view.spend";
    const string Keep = "use_ruby_popup_view.keep";

    /// <summary>
    /// Tuples compare by value, so a single Assert.Equal on two of these checks both balances.
    /// </summary>
    static (long Blood, long Gems) GetBloodAndGems(Driver game) =>
        (game.GetCurrencyAmount("blood"), game.GetCurrencyAmount("hard"));

    [Fact]
    public void Phoenix_blood_can_be_bought_for_gems() =>
        PlaySession.Late.Run(game =>
        {
            var (blood, gems) = GetBloodAndGems(game);
            game.SendUiMessage(SHOW_LABYRINTH_BUY_BLOOD_POPUP_NODE)
                .CheckScreen("Phoenix blood")
                .Tap("Buy")
                .Tap(Spend.Translate())
                .Wait(2)
                .Tap("Collect");
            // The three units are fixed here while the price comes from ShopPrices, so a new price
            // leaves the test valid but another pack size breaks it.
            Assert.Equal(blood + 3, game.GetCurrencyAmount("blood"));
            Assert.Equal(gems - ShopPrices.GetPrice("blood_1"), game.GetCurrencyAmount("hard"));
            Assert.Equal(Popup, Screen.CurrentNode);
        });

    [Fact]
    public void Buying_phoenix_blood_with_too_few_gems_leads_to_the_gem_shop() =>
        PlaySession.Middle.Run(game =>
        {
            // Pays all but three gems: of 500, 497 go and 3 stay. The blood must cost more than
            // that, or the shop would have no reason to refuse.
            game.RunTurn(turn => turn.Pay([ItemType.COIN.Of("hard", (int)GetBloodAndGems(game).Gems - 3)]));
            game.WaitForIdle()
                .SendUiMessage(SHOW_LABYRINTH_BUY_BLOOD_POPUP_NODE)
                .CheckScreen("Phoenix blood, too dear")
                .Tap("button.to_shop".Translate());
            Assert.Equal("ShopScreenNode", Screen.CurrentNode);
            Assert.Equal("rubies", game.GetService<ShopStorage>().SelectedMainCategory.Id);
        });

    /// <summary>
    /// In some stores, the player waits behind a popup. Shortly before maintenance, the game opens no such popup, but
    /// must close an open one.
    /// </summary>
    [Fact]
    public void The_waiting_popup_closes_even_before_maintenance_and_repeats_no_purchase() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var purse = GetBloodAndGems(game);
            // Exchanges the store alone; the other arguments are services of the running session.
            Scenes.Active.Container.BindInstance(
                new ShopController(
                    game.GetService<ShopStorage>(),
                    game.GetService<RewardModel>(),
                    new SlowStore(),
                    game.GetService<RemoteCommunication>(),
                    game.GetService<NotificationController>(),
                    new(game.GetService<Player>),
                    game.GetService<HostController>(),
                    game.GetService<PaymentTransactionStorage>(),
                    game.GetService<GameMessenger>()
                )
            );
            game.SendUiMessage(SHOW_LABYRINTH_BUY_BLOOD_POPUP_NODE).Tap("Buy");
            Assert.Equal("UseRubyPopupNode", Screen.CurrentNode);

            // Set once the confirmation is open, so that maintenance comes near during a purchase
            // already begun. The time is in Unix seconds: a server clock at 1000 gives 1200.
            game.GetService<HostController>().CurrentConnectData.Realm.TechnicalWorkStartTime =
                (int)game.Pair.Server.Time.Now.ToUnixTimeSeconds() + 200;
            game.Tap(Keep.Translate()).Wait(1);
            Assert.Equal(Popup, Screen.CurrentNode);

            // A purchase begins when its popup is visible. The cancelled one must not begin with the next popup.
            game.SendUiMessage(WAIT_TO_PURCHASE_POPUP_SHOWED).Wait(3);
            // A purchase left over from the cancelled popup would by now show as another screen or
            // a changed purse.
            Assert.Equal(Popup, Screen.CurrentNode);
            Assert.Equal(purse, GetBloodAndGems(game));
        });

    /// <summary>
    /// A store that gives no answer: Purchase returns without effect and the events drop their
    /// handlers, so neither success nor error is reported.
    /// </summary>
    sealed class SlowStore : IPaymentManager
    {
        public bool IsEnable => true;
        public event Action<List<VantorProduct>, string> OnInited
        {
            add { }
            remove { }
        }
        public event Action<List<VantorProduct>, string> OnAdditionalProductsReceived
        {
            add { }
            remove { }
        }
        public event Action<string, string, string, TransactionStatusModel> OnPurchaseSuccess
        {
            add { }
            remove { }
        }
        public event Action<string> OnPurchaseError
        {
            add { }
            remove { }
        }
        public event Action OnNeedBlockerClose
        {
            add { }
            remove { }
        }

        public void Init(PremiumStore product) { }

        public void GetAdditionalProducts(List<PremiumStore> products) { }

        public void Purchase(ExternalStorePurchaseItem purchaseItem) { }

        public void CompletePurchases() { }

        public void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe) { }

        /// <summary>
        /// True whatever the item, which sends the purchase down the path with the waiting popup.
        /// </summary>
        public bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) => true;

        public void PurchaseResponse(TransactionStatusModel result) { }

        public void Dispose() { }
    }
}
