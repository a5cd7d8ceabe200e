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

/// <summary>Puts the offers that come with crafts before the player, one at a time, and sends his answers.</summary>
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

    /// <summary>While one waits for its answer, no other is queued: that answer brings the next.</summary>
    public void AddOfferToRewardModel()
    {
        var offers = rewardModel.Waiting.OfType<CraftOfferRewardData>().Select(reward => reward.OfferItem);
        if (offers.Any(offer => offer is { IsClosed: false, SecondsToEnd: > 0 }))
            UpdateOfferList();
        else
            QueueFirstOffer();
    }

    /// <summary>Holds back offers and all other rewards until the player is in the town again.</summary>
    public void AddMainScreenWaiter()
    {
        rewardModel.TryPauseQueue();
        WaitForMainScreen(() =>
        {
            // The offer that he has left unanswered may still be on its way out of the queue.
            QueueFirstOffer();
            rewardModel.TryContinueQueue();
        });
    }

    /// <param name="completeOfferDelegate">Is called after a refusal too.</param>
    public void CompleteOffer(OfferItem offerItem, Action completeOfferDelegate)
    {
        var answer = new CraftOfferResultModel
        {
            OfferId = offerItem.Id,
            IsAccept = offerItem.IsAccepted,
            ItemId = offerItem.ItemId.FirstOrDefault(),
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
            // Closed as accepted, it would let the better piece fly to the storage as if it had been bought.
            offer.CloseOffer(isAccepted: false);
            return;
        }
        offerStorage.RemoveOffer(offer.Id);
        if (reply is not CraftAcceptOfferModel result)
            return;
        result.SpentItems ??= [];
        itemHelper.SetCountToNegative(result.SpentItems);
        itemHelper.MakenIventoryChanges(result.SpentItems);
        itemHelper.MakenIventoryChanges(result.AddedItems ?? []);
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    void OnLogin(LoginSignal signal) => WaitForMainScreen(AddOfferToRewardModel);

    /// <summary>A friend's duel may take away an offer whose time still runs.</summary>
    void OnBattleStarts(BattleLoadStartSignal signal) => WaitForMainScreen(AddOfferToRewardModel);

    void QueueFirstOffer()
    {
        offerStorage.ProcessOffers();
        if (offerStorage.ActiveOffer is [var offer, ..])
            rewardModel.AddRewards(
                new CraftOfferRewardContainer(offer),
                Localization.Text("reward_popup_view.ladder_season_reward_collected"),
                true
            );
    }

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
