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
    sealed record Piece(string Uuid, int Rarity, string Recipe, List<string> UsedUp);

    /// <summary>Whether the player has collected the item, but the server has not replied yet.</summary>
    public bool IsRequestRunning { get; private set; }

    string Key => PlayerPrefsConst.UNTAKEN_PIECE + player.ID;

    /// <summary>Null if no item is stored, or if its record is damaged.</summary>
    Piece StoredItem
    {
        get
        {
            var piece = Json.Read<Piece>(prefs.GetString(Key, ""));
            return piece?.Recipe == null ? null : piece;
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

    public void Sent() => IsRequestRunning = true;

    /// <summary>Called when the server has received the item or refused it.</summary>
    public void Remove()
    {
        IsRequestRunning = false;
        prefs.SaveString(Key, "");
    }

    void SaveItem(UIMessage message)
    {
        var offer = cache.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);
        var result = cache.GetData<MiniGameCompleteEvent>(UIConst.CURRENT_MINI_GAME_RESULT);
        if (offer == null || result == null)
            return;

        var piece = new Piece(offer.Uuid, result.ResultRarity, Recipe: result.ItemTemplateId, result.ItemUIDs);
        prefs.SaveString(Key, Json.Write(piece));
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
            waiter.AddWaitElement(MainScreenOrder.UntakenPiece, ShowAgain, isNeedAutoRemove: true);
    }

    void ShowAgain(MainScreenWaiter.MainScreenWaiterElement turn)
    {
        // If there is another offer now, the server has received the item, and only its reply was lost. A damaged record
        // is removed, too.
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
        var piece = StoredItem;
        if (piece == null || piece.Uuid != offer?.Uuid)
            return false;

        Show(piece, offer);
        return true;
    }

    void Show(Piece piece, MiniGameRequestEntity offer)
    {
        cache.AddCacheData(UIConst.SELECTED_MINI_GAME_CACHE_NAME, offer);
        cache.AddCacheData(
            UIConst.CURRENT_MINI_GAME_RESULT,
            new MiniGameCompleteEvent(piece.Rarity, piece.Recipe, piece.UsedUp)
        );
        cache.AddCacheData(
            UIConst.SELECTED_MINI_GAME_RESULT_CACHE_NAME,
            offer.PossibleResult.Find(item => (int)item.ItemRarity == piece.Rarity)
        );
        uiMessenger.Raise(SHOW_MINI_GAME_REWARD_POPUP);
    }
}
