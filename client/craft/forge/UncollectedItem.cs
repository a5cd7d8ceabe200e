namespace Korvo.MiniGame;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Stores a forged item that the player has seen but not collected yet. The server only receives the result when the
/// player collects the item, so it is shown again after a restart of the game.
/// </summary>
public sealed class UncollectedItem(
    UIMessenger uiMessenger,
    GameMessenger gameMessenger,
    CacheDataController cache,
    MiniGameRequestsStorage offers,
    MainScreenWaiter waiter,
    IPrefsStorageController prefs,
    Player player
) : IInitializable, IDisposable
{
    /// <param name="Uuid">The id of the offer, which can only be used once.</param>
    /// <param name="UsedUp">The ids of the ingredients that the player has chosen.</param>
    sealed record ForgedItem(string Uuid, int Rarity, string Recipe, List<string> UsedUp);

    /// <summary>Whether the player has collected the item, but the server has not replied yet.</summary>
    public bool IsRequestRunning { get; private set; }

    string Key => PlayerPrefsConst.UNCOLLECTED_ITEM + player.ID;

    /// <summary>Null if no item is stored, or if its record is damaged.</summary>
    ForgedItem StoredItem
    {
        get
        {
            var item = Json.Read<ForgedItem>(prefs.GetString(Key, ""));
            return item?.Recipe == null ? null : item;
        }
    }

    public void Initialize()
    {
        uiMessenger.Subscribe(SHOW_MINI_GAME_REWARD_POPUP, SaveItem);
        gameMessenger.Subscribe<LoginSignal>(OnLogin);
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(SHOW_MINI_GAME_REWARD_POPUP, SaveItem);
        gameMessenger.Unsubscribe<LoginSignal>(OnLogin);
        offers.OnUpdated -= OnOffersUpdated;
    }

    public void OnRequestSent() => IsRequestRunning = true;

    /// <summary>
    /// Called when the server has received the item or refused it. A refused one would otherwise be shown again after
    /// each restart.
    /// </summary>
    public void OnReply()
    {
        IsRequestRunning = false;
        Remove();
    }

    void Remove() => prefs.SaveString(Key, "");

    void SaveItem(UIMessage message)
    {
        var offer = cache.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);
        var result = cache.GetData<MiniGameCompleteEvent>(UIConst.CURRENT_MINI_GAME_RESULT);
        if (offer == null || result == null)
            return;

        // ItemTemplateId is the id of the recipe, despite the name.
        var item = new ForgedItem(offer.Uuid, result.ResultRarity, Recipe: result.ItemTemplateId, result.ItemUIDs);
        prefs.SaveString(Key, Json.Write(item));
    }

    /// <summary>
    /// Waits for the offers after the login. They show whether the server has received the last result.
    /// </summary>
    void OnLogin(LoginSignal signal)
    {
        offers.OnUpdated -= OnOffersUpdated;
        offers.OnUpdated += OnOffersUpdated;
    }

    void OnOffersUpdated()
    {
        offers.OnUpdated -= OnOffersUpdated;
        IsRequestRunning = false;
        if (prefs.GetString(Key, "") != "")
            waiter.AddWaitElement(MainScreenOrder.UncollectedItem, ShowAgain, isNeedAutoRemove: true);
    }

    void ShowAgain(MainScreenWaiter.MainScreenWaiterElement turn)
    {
        // If there is another offer now, the server has received the item, and only its reply was lost. A damaged
        // record is removed, too.
        bool isShown = StoredItem is { Recipe: var recipe } && TryShowAgain(offers.TryGetData(recipe));
        if (!isShown)
            Remove();

        turn.Free();
    }

    /// <summary>
    /// Shows the item again if it belongs to this offer. Also called when the player wants to forge the recipe again:
    /// during the tutorial, the popup does not open automatically.
    /// </summary>
    public bool TryShowAgain(MiniGameRequestEntity offer)
    {
        var item = StoredItem;
        if (item == null || item.Uuid != offer?.Uuid)
            return false;

        Show(item, offer);
        return true;
    }

    void Show(ForgedItem item, MiniGameRequestEntity offer)
    {
        cache.AddCacheData(UIConst.SELECTED_MINI_GAME_CACHE_NAME, offer);
        cache.AddCacheData(
            UIConst.CURRENT_MINI_GAME_RESULT,
            new MiniGameCompleteEvent(item.Rarity, item.Recipe, item.UsedUp)
        );
        cache.AddCacheData(
            UIConst.SELECTED_MINI_GAME_RESULT_CACHE_NAME,
            offer.PossibleResult.Find(result => (int)result.ItemRarity == item.Rarity)
        );
        uiMessenger.Raise(SHOW_MINI_GAME_REWARD_POPUP); // also stores the same item again
    }
}
