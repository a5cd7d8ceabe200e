namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// New levels that have not been celebrated yet. Their gifts are the player's already, but the news waits until he is
/// in the town; so this device remembers it if the game ends before.
/// </summary>
public sealed class LevelNews(
    PlayerLevelUpData.PlayerLevelUpDataFactory factory,
    Player player,
    GameMessenger gameMessenger
) : IInitializable, IDisposable
{
    string Key => $"LevelNews{player.ID}";

    List<PlayerLevelUpDto> Waiting
    {
        get => Json.ReadOrNull<List<PlayerLevelUpDto>>(Prefs.GetString(Key)) ?? [];
        set => Prefs.Set(Key, Json.Write(value));
    }

    public bool IsAnyWaiting => Waiting.Count > 0;

    public void Initialize() => gameMessenger.Subscribe<LoginSignal>(OnLogin);

    public void Dispose() => gameMessenger.Unsubscribe<LoginSignal>(OnLogin);

    public void Add(PlayerLevelUpDto level)
    {
        Waiting = [.. Waiting, level];
        Tell(level);
    }

    /// <summary>The oldest, for the window that shows it; null if there is none.</summary>
    public PlayerLevelUpData TakeFirst() => GameEventBuffer.TakeFirst(PLAYER_LEVEL_UP)?.Data as PlayerLevelUpData;

    /// <summary>The player has seen the oldest. Until then it is told again.</summary>
    public void ForgetFirst() => Waiting = [.. Waiting.Skip(1)];

    /// <summary>The oldest first.</summary>
    public void TellAll()
    {
        while (GameEventBuffer.TakeFirst(PLAYER_LEVEL_UP) != null) { }
        Waiting.ForEach(Tell);
    }

    void OnLogin(LoginSignal signal) => TellAll();

    void Tell(PlayerLevelUpDto level) =>
        GameEventMessage.SendEvent(PLAYER_LEVEL_UP, data: factory.Create(level), isBuffered: true);
}
