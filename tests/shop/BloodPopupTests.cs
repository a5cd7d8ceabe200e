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

/// <summary>The popup that sells what heals the squad in the labyrinth.</summary>
[Collection(nameof(OneClient))]
public sealed class BloodPopupTests
{
    const string Popup = "LabyrinthBuyBloodPopupNode";
    const string Spend = "use_ruby_popup_view.spend";
    const string Keep = "use_ruby_popup_view.keep";

    static (long Blood, long Gems) Purse(Driver game) => (game.Has("blood"), game.Has("hard"));

    [Fact]
    public void Blood_is_bought_for_gems() =>
        Walk.Late.Through(game =>
        {
            var (blood, gems) = Purse(game);
            game.Send(SHOW_LABYRINTH_BUY_BLOOD_POPUP_NODE)
                .See("Phoenix blood")
                .Tap("Buy")
                .Tap(Spend.Translate())
                .Wait(2)
                .Tap("Collect");
            Assert.Equal(blood + 3, game.Has("blood"));
            Assert.Equal(gems - Goods.Price("blood_1"), game.Has("hard"));
            Assert.Equal(Popup, Sight.Node);
        });

    [Fact]
    public void Who_has_too_few_gems_is_led_to_them() =>
        Walk.Middle.Through(game =>
        {
            game.Act(turn => turn.Pay([ItemType.COIN.Of("hard", (int)Purse(game).Gems - 3)]));
            game.Rest()
                .Send(SHOW_LABYRINTH_BUY_BLOOD_POPUP_NODE)
                .See("Phoenix blood, too dear")
                .Tap("button.to_shop".Translate());
            Assert.Equal("ShopScreenNode", Sight.Node);
            Assert.Equal("rubies", game.Get<ShopStorage>().SelectedMainCategory.Id);
        });

    /// <summary>In some stores the player waits behind a sign, which the game itself shows and hides.</summary>
    [Fact]
    public void The_waiting_sign_goes_although_a_maintenance_has_come_near_and_begins_no_second_purchase() =>
        Walk.Late.Undrawn.Through(game =>
        {
            var purse = Purse(game);
            Scenes.Active.Container.BindInstance(
                new ShopController(
                    game.Get<ShopStorage>(),
                    game.Get<RewardModel>(),
                    new SlowStore(),
                    game.Get<RemoteCommunication>(),
                    game.Get<NotificationController>(),
                    new(game.Get<Player>),
                    game.Get<HostController>(),
                    game.Get<PaymentTransactionStorage>(),
                    game.Get<GameMessenger>()
                )
            );
            game.Send(SHOW_LABYRINTH_BUY_BLOOD_POPUP_NODE).Tap("Buy");
            Assert.Equal("UseRubyPopupNode", Sight.Node);
            game.Get<HostController>().CurrentConnectData.Realm.TechnicalWorkStartTime =
                (int)game.Pair.Server.Time.Now.ToUnixTimeSeconds() + 200;
            game.Tap(Keep.Translate()).Wait(1);
            Assert.Equal(Popup, Sight.Node);
            game.Send(WAIT_TO_PURCHASE_POPUP_SHOWED).Wait(3);
            Assert.Equal(Popup, Sight.Node);
            Assert.Equal(purse, Purse(game));
        });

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

        public bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) => true;

        public void PurchaseResponse(TransactionStatusModel result) { }

        public void Dispose() { }
    }
}
