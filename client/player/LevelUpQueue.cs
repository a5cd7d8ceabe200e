namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// New player levels whose popup the player has not seen yet. The server has already granted their rewards. The popup
/// waits until the player is in the town. The levels are stored on the device, so that a restart does not lose them.
/// </summary>
public sealed class LevelUpQueue(
    PlayerLevelUpData.PlayerLevelUpDataFactory factory,
    Player player,
    GameMessenger gameMessenger
) : IInitializable, IDisposable
{
    string Key => $"LevelNews{player.ID}";

    List<PlayerLevelUpDto> WaitingLevels
    {
        get => Json.ReadOrNull<List<PlayerLevelUpDto>>(Prefs.GetString(Key)) ?? [];
        set => Prefs.Set(Key, Json.Write(value));
    }

    public bool IsAnyWaiting => WaitingLevels.Count > 0;

    public void Initialize() => gameMessenger.Subscribe<LoginSignal>(OnLogin);

    public void Dispose() => gameMessenger.Unsubscribe<LoginSignal>(OnLogin);

    public void Add(PlayerLevelUpDto level)
    {
        WaitingLevels = [.. WaitingLevels, level];
        RaiseLevelUp(level);
    }

    /// <summary>
    /// Takes the message of the oldest level, to show the level in the popup. Returns null if there is no message. The
    /// level stays in the queue until <see cref="RemoveSeenLevel"/> is called.
    /// </summary>
    public PlayerLevelUpData TakeFirstMessage() =>
        GameEventBuffer.TakeFirst(PLAYER_LEVEL_UP)?.Data as PlayerLevelUpData;

    /// <summary>Removes the oldest level for good, after the player has closed its popup.</summary>
    public void RemoveSeenLevel() => WaitingLevels = [.. WaitingLevels.Skip(1)];

    /// <summary>Raises the messages for all waiting levels again, starting with the oldest one.</summary>
    public void RaiseAll()
    {
        while (GameEventBuffer.TakeFirst(PLAYER_LEVEL_UP) != null) { } // Removes the old messages.
        WaitingLevels.ForEach(RaiseLevelUp);
    }

    // A level whose popup was open is shown again, because a new connection closes all windows.
    void OnLogin(LoginSignal signal) => RaiseAll();

    void RaiseLevelUp(PlayerLevelUpDto level) =>
        GameEventMessage.SendEvent(PLAYER_LEVEL_UP, data: factory.Create(level), isBuffered: true);
}
