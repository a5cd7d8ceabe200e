namespace Korvo.MiniGame;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Opens the forge for the selected recipe, and sends the result to the server.</summary>
public sealed class MiniGameRequestsController(
    UIMessenger uiMessenger,
    CacheDataController cache,
    ArtifactsStorage artifactsStorage,
    NotificationController notifications,
    RemoteCommunication remoteCommunication,
    GameMessenger gameMessenger,
    Player player,
    PlayerHouses houses,
    ItemHelper itemHelper,
    UncollectedItem uncollectedItem
) : IInitializable, IDisposable
{
    /// <summary>The result that was sent; null after the server's reply.</summary>
    ItemBase _currentReward;

    MiniGameRequestEntity Offer => cache.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);

    public void Initialize()
    {
        uiMessenger.Subscribe(MINI_GAME_CLICKED, TryStartAfterQuestions);
        uiMessenger.Subscribe(MINI_GAME_TRY_START_WITHOUT_CHECK_ARTIFACTS, TryStartAtOnce);
        gameMessenger.Subscribe<MiniGameCompleteEvent>(SendRequestResult);
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(MINI_GAME_CLICKED, TryStartAfterQuestions);
        uiMessenger.Unsubscribe(MINI_GAME_TRY_START_WITHOUT_CHECK_ARTIFACTS, TryStartAtOnce);
        gameMessenger.Unsubscribe<MiniGameCompleteEvent>(SendRequestResult);
    }

    void TryStartAfterQuestions(UIMessage message) => TryStartMinigame(isNeedCheckConsumptionArtifacts: true);

    void TryStartAtOnce(UIMessage message) => TryStartMinigame(isNeedCheckConsumptionArtifacts: false);

    /// <param name="isNeedCheckConsumptionArtifacts">
    /// If true, the player must first confirm that valuable items are used up.
    /// </param>
    public void TryStartMinigame(bool isNeedCheckConsumptionArtifacts)
    {
        var recipe = cache.GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);

        // If the player leaves the forge, the item can be crafted in this slot instead.
        if (player.FreeSlotsCount.FreeSlotsCount < 1)
        {
            notifications.ShowToast("notifications.no_free_production_slots");
            return;
        }

        if (recipe == null)
            return;

        bool isIngredientMissing = recipe.PriceItems.Exists(item =>
            !artifactsStorage.IsHaveItem(item, out _, compareVisualIdForArtifacts: false)
        );
        if (isIngredientMissing)
        {
            notifications.ShowWarningNotification(new() { Text = "error_no_money".Translate(), IsCanStack = true });
            return;
        }

        // Waits for the reply to the last result, because the next offer and the remaining ingredients are unknown
        // until then.
        if (uncollectedItem.IsRequestRunning)
        {
            notifications.ShowToast("forge.last_piece_first");
            return;
        }

        // The server may have withdrawn the offer after the button was shown.
        var offer = recipe.MiniGame;
        if (offer == null)
        {
            notifications.ShowToast("forge.offer_gone");
            return;
        }

        // The player has already forged this item, and only has to collect it.
        bool isAlreadyForged = uncollectedItem.TryShowAgain(offer);
        if (isAlreadyForged)
            return;

        if (isNeedCheckConsumptionArtifacts)
        {
            var plan = itemHelper.GetCraftInfo(recipe);
            if (plan.IsNeedConfirmAnyArtifact())
            {
                plan.IsManualCraft = true;
                cache.AddCacheData(UIConst.CRAFT_DETAILS_CACHE_NAME, plan);
                plan.SetConsumptionMode();
                uiMessenger.Raise(SHOW_ARTIFACT_CONSUMPTION_NODE);
                return;
            }
        }

        int townHallLevel = houses.TownHall?.Level.Value ?? 0;
        VantorLog.PrecreatedLogs.SendMinigameCraft(
            new(townHallLevel, MinigameStateEventData.EventClick, recipe.MainItemResult.BaseId, result: "")
        );
        cache.AddCacheData(UIConst.SELECTED_MINI_GAME_CACHE_NAME, offer);
        uiMessenger.Raise(START_MINI_GAME);
    }

    public void SendRequestResult(MiniGameCompleteEvent result)
    {
        var offer = Offer; // never null, because a test run has no result

        // Null if the rarity is no longer possible, because the tables have changed since the item was forged. The
        // server treats a request without a result as giving up, so the player can forge the item again.
        _currentReward = offer.PossibleResult.Find(item => (int)item.ItemRarity == result.ResultRarity);
        MiniGameMain.Instance?.DataForAnalytic.SendSuccess(_currentReward?.ItemId);

        var request = new MiniGameResultModel
        {
            Uuid = offer.Uuid,
            Result = _currentReward?.ItemId,
            ItemUIDs = result.ItemUIDs,
        };
        uncollectedItem.OnRequestSent();
        remoteCommunication.InvokeEvent(
            RemoteEventName.minigame,
            request,
            reply =>
            {
                uncollectedItem.OnReply();
                var accepted = _currentReward;
                _currentReward = null;
                if (Error.ShowRefusal(reply, LogCategory.UI))
                    return;

                if (accepted != null)
                    gameMessenger.RaiseEvent(new MiniGameResultReceivedEvent(accepted.ItemId));
                if (reply is MinigameCollectResultModel collected)
                    gameMessenger.RaiseEvent(new TakeItemSignal(collected.Reward));
            }
        );
    }

    /// <summary>Cancels the current offer, by a request without a result.</summary>
    /// <param name="isCraftStarted">Whether the recipe is crafted in a slot instead.</param>
    /// <param name="onCanceledComplete">
    /// Called after any reply, also a refusal. If the connection is lost before, the player can try again.
    /// </param>
    public void CancelMiniGame(bool isCraftStarted, Action onCanceledComplete)
    {
        var offer = Offer; // null in a test run of the forge
        var requestWithoutResult = new MiniGameResultModel { Uuid = offer?.Uuid };
        remoteCommunication.InvokeEvent(
            RemoteEventName.minigame,
            requestWithoutResult,
            _ =>
            {
                gameMessenger.RaiseEvent(new MiniGameCancelEvent(isCraftStarted, offer?.RecipeTemplateId));
                onCanceledComplete?.Invoke();
            }
        );
    }
}
