namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Shows the offers for better craft results, one at a time, and sends the player's answers.</summary>
public sealed class OfferController(
    RewardModel rewardModel,
    OfferStorage offerStorage,
    RemoteCommunication remoteCommunication,
    ItemHelper itemHelper,
    MainScreenWaiter waiter,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IInitializable, IDisposable
{
    public void Initialize()
    {
        gameMessenger.Subscribe<LoginSignal>(OnLogin);
        gameMessenger.Subscribe<BattleLoadStartSignal>(OnBattleStarts);
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<LoginSignal>(OnLogin);
        gameMessenger.Unsubscribe<BattleLoadStartSignal>(OnBattleStarts);
    }

    [Unused]
    public OfferItem GetActualOffer(string offerId) => offerStorage.Offers.Find(offer => offer.Id == offerId);

    public void UpdateOfferList() => offerStorage.ProcessOffers();

    /// <summary>Shows the next offer, unless one is still open. Called again after each answer.</summary>
    public void AddOfferToRewardModel()
    {
        UpdateOfferList();

        var queuedOffers = rewardModel.Waiting.OfType<CraftOfferRewardData>().Select(reward => reward.OfferItem);
        bool isOfferOpen = queuedOffers.Any(offer => offer is { IsClosed: false, SecondsToEnd: > 0 });
        if (isOfferOpen || offerStorage.ActiveOffer is not [var nextOffer, ..])
            return;

        // The screen of an offer does not show the title.
        rewardModel.AddRewards(
            new CraftOfferRewardContainer(nextOffer),
            Localization.Text("reward_popup_view.ladder_season_reward_collected"),
            isNeedCreateFlyItems: true
        );
    }

    /// <summary>Pauses the offers and all other rewards until the player has returned to the town.</summary>
    public void AddMainScreenWaiter()
    {
        rewardModel.TryPauseQueue();
        WaitForMainScreen(() =>
        {
            AddOfferToRewardModel(); // The player has left the last one without an answer.
            rewardModel.TryContinueQueue();
        });
    }

    /// <param name="completeOfferDelegate">Called after the reply, also after a refusal.</param>
    public void CompleteOffer(OfferItem offerItem, Action completeOfferDelegate)
    {
        var answer = new CraftOfferResultModel
        {
            OfferId = offerItem.Id,
            IsAccept = offerItem.IsAccepted,
            ItemId = offerItem.ItemId.FirstOrDefault(), // Each offer is for a single item.
        };
        remoteCommunication.InvokeEvent(
            RemoteEventName.craft_accept_offer,
            answer,
            reply =>
            {
                OfferCompleteCallback(offerItem, reply);
                completeOfferDelegate?.Invoke();
                AddOfferToRewardModel();
            }
        );
    }

    void OfferCompleteCallback(OfferItem offer, RemoteModel reply)
    {
        if (Error.ShowRefusal(reply, LogCategory.UI))
        {
            // Closes the offer as rejected. Otherwise, the screen would show that the player gets the better item. The
            // server still has the offer, so it is shown again until the player declines it.
            offer.CloseOffer(isAccepted: false);
            return;
        }

        offerStorage.RemoveOffer(offer.Id);
        if (reply is not CraftAcceptOfferModel result)
            return;

        var spentItems = result.SpentItems ?? [];
        itemHelper.SetCountToNegative(spentItems);
        itemHelper.MakenIventoryChanges(spentItems);
        itemHelper.MakenIventoryChanges(result.AddedItems ?? []);
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    void OnLogin(LoginSignal signal) => WaitForMainScreen(AddOfferToRewardModel);

    /// <summary>
    /// Shows the open offer again after the battle. A battle can interrupt it, for example a friend's duel.
    /// </summary>
    void OnBattleStarts(BattleLoadStartSignal signal) => WaitForMainScreen(AddOfferToRewardModel);

    void WaitForMainScreen(Action show) =>
        waiter.AddWaitElement(
            MainScreenOrder.CraftOffer,
            element =>
            {
                show();
                element.Free();
            },
            isNeedAutoRemove: true
        );
}
