namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// New levels that have not been celebrated yet. Their gifts are the player's already, but the news waits until he is in the town;
/// so this device remembers it if the game ends before.
/// </summary>
public sealed class LevelNews(PlayerLevelUpData.PlayerLevelUpDataFactory factory, Player player, GameMessenger gameMessenger) : IInitializable, IDisposable
{
    PlayerLevelUpDto _last;

    string Key => $"LevelNews{player.ID}";

    List<PlayerLevelUpDto> Waiting
    {
        get => Json.ReadOrNull<List<PlayerLevelUpDto>>(Prefs.GetString(Key)) ?? [];
        set => Prefs.Set(Key, Json.Write(value));
    }

    public void Initialize() => gameMessenger.Subscribe<LoginSignal>(OnLogin);
    public void Dispose() => gameMessenger.Unsubscribe<LoginSignal>(OnLogin);

    public void Add(PlayerLevelUpDto level)
    {
        Waiting = [.. Waiting, level];
        Tell(level);
    }

    /// <summary>The oldest; null if there is none.</summary>
    public PlayerLevelUpData TakeFirst()
    {
        var waiting = Waiting;
        (_last, Waiting) = (waiting.FirstOrDefault(), [.. waiting.Skip(1)]);
        return GameEventBuffer.TakeFirst(PLAYER_LEVEL_UP)?.Data as PlayerLevelUpData;
    }

    /// <summary>The player has had no time to see the last one: he hears of it again after the next login.</summary>
    public void PutBack()
    {
        if (_last != null) Waiting = [_last, .. Waiting];
        _last = null;
    }

    // After a lost connection they are still told, the oldest first.
    void OnLogin(LoginSignal signal)
    {
        while (GameEventBuffer.TakeFirst(PLAYER_LEVEL_UP) != null) { }
        Waiting.ForEach(Tell);
    }

    void Tell(PlayerLevelUpDto level) => GameEventMessage.SendEvent(PLAYER_LEVEL_UP, data: factory.Create(level), isBuffered: true);
}
