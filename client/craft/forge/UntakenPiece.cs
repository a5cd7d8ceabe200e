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
/// What the player was shown as forged by his own hands is his, though the server hears of it only when he takes it.
/// If the game has begun anew before that, he is shown it again.
/// </summary>
public sealed class UntakenPiece(
    UIMessenger uiMessenger,
    GameMessenger gameMessenger,
    CacheDataController cache,
    MiniGameRequestsStorage offers,
    MainScreenWaiter waiter,
    IPrefsStorageController prefs,
    Player player
) : IInitializable, IDisposable
{
    /// <param name="Uuid">That of the offer, which is good once.</param>
    sealed record Piece(string Uuid, int Rarity, string Recipe, List<string> UsedUp);

    /// <summary>He has taken it, and the server has not answered.</summary>
    public bool IsOnItsWay { get; private set; }

    string Key => PlayerPrefsConst.UNTAKEN_PIECE + player.ID;
    Piece Kept => Json.Read<Piece>(prefs.GetString(Key, "")) is { Recipe: not null } piece ? piece : null;

    public void Initialize()
    {
        uiMessenger.Subscribe(SHOW_MINI_GAME_REWARD_POPUP, Keep);
        gameMessenger.Subscribe<LoginSignal>(OnLogin);
    }

    public void Dispose()
    {
        uiMessenger.Unsubscribe(SHOW_MINI_GAME_REWARD_POPUP, Keep);
        gameMessenger.Unsubscribe<LoginSignal>(OnLogin);
        offers.OnUpdated -= LookAfterLogin;
    }

    public void Sent() => IsOnItsWay = true;

    /// <summary>The server has answered.</summary>
    public void Forget()
    {
        IsOnItsWay = false;
        prefs.SaveString(Key, "");
    }

    void Keep(UIMessage message)
    {
        var offer = cache.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);
        if (offer != null && cache.GetData<MiniGameCompleteEvent>(UIConst.CURRENT_MINI_GAME_RESULT) is { } result)
            prefs.SaveString(
                Key,
                Json.Write(new Piece(offer.Uuid, result.ResultRarity, result.ItemTemplateId, result.ItemUIDs))
            );
    }

    /// <summary>The offers follow the sign-in, and tell whether the server has heard of the piece.</summary>
    void OnLogin(LoginSignal signal)
    {
        offers.OnUpdated -= LookAfterLogin;
        offers.OnUpdated += LookAfterLogin;
    }

    void LookAfterLogin()
    {
        offers.OnUpdated -= LookAfterLogin;
        IsOnItsWay = false;
        if (prefs.GetString(Key, "") != "")
            waiter.AddWaitElement(MainScreenOrder.UntakenPiece, ShowAgain, isNeedAutoRemove: true);
    }

    void ShowAgain(MainScreenWaiter.MainScreenWaiterElement turn)
    {
        // Another offer means that the server had heard of the piece, and only its answer was lost.
        if (Kept is { } piece && !TryShowAgain(offers.TryGetData(piece.Recipe)))
            Forget();
        turn.Free();
    }

    /// <summary>
    /// False if the offer has not led to a piece yet. In the first lessons nothing comes by itself, so the player is
    /// shown his piece when he goes to forge it once more.
    /// </summary>
    public bool TryShowAgain(MiniGameRequestEntity offer)
    {
        if (Kept is not { } piece || piece.Uuid != offer?.Uuid)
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
