namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Controls the speed of a battle. In a live battle, the player requests a speed, the server decides, and only the
/// fight itself is faster than normal.
/// </summary>
public sealed class BattleSpeedController(
    BattleInviteCallbackModel invite,
    UIMessenger uiMessenger,
    BattleMessenger battleMessenger,
    RemoteCommunication remoteCommunication
) : IInitializable, IDisposable
{
    /// <summary>The UI messages that request the speeds 1 to 3.</summary>
    public static readonly IReadOnlyList<string> Messages =
    [
        BATTLE_SPEED_NORMAL,
        BATTLE_SPEED_FASTER,
        BATTLE_SPEED_FASTEST,
    ];

    readonly CompositeDisposable _subscriptions = new();

    /// <summary>The time scale of the whole game: 1, 2 or 3. Testers can also set 0, which pauses the battle.</summary>
    public SpecialReactiveProperty<int> CurrentSpeed { get; } = new(1);

    /// <summary>The speed that the player chose last, for the buttons on the screen before a fight.</summary>
    public SpecialReactiveProperty<int> PreBattleSpeed { get; } = new(1);

    bool IsReplay => invite.Type == BattleType.replay;

    public void Initialize()
    {
        foreach (var (index, message) in Messages.Index())
        {
            int speed = index + 1;
            _subscriptions.Add(uiMessenger.Subscribe(message, _ => SetSpeed(speed, changeSpeedOnClientInstant: false)));
        }
        _subscriptions.Add(battleMessenger.Subscribe<BattleEndSignal>(_ => ChangeSpeed(1)));
        if (IsReplay)
            return;

        // The first snapshot contains the speed that the player chose last, which the server stores.
        _subscriptions.Add(
            battleMessenger.Subscribe<BattleReceivedInitialState>(first =>
                PreBattleSpeed.Value = Math.Clamp(first.BattleUpdate.PlaySpeed, 1, Messages.Count)
            )
        );
        _subscriptions.Add(battleMessenger.Subscribe<UpdateBattleModelSignal>(ApplyServerSpeed));
        _subscriptions.Add(battleMessenger.Subscribe<BattleStatusSignal>(OnStatusChanged));
    }

    /// <summary>Leaves the time scale as it is, because each change of scenes and each restart resets it.</summary>
    public void Dispose() => _subscriptions.Dispose();

    /// <summary>
    /// Whether the client requests the speed that is stored on this device before each fight. All other battles start at
    /// the speed that the server chooses.
    /// </summary>
    public bool IsChangeSpeedAvailable() =>
        invite.Type
            is BattleType.PVE
                or BattleType.TOWER
                or BattleType.GRIND
                or BattleType.EVENT
                or BattleType.DAILY_SIDE
                or BattleType.LABYRINTH;

    /// <summary>Requests a speed from the server. In a replay, it is applied at once.</summary>
    /// <param name="changeSpeedOnClientInstant">If false, the speed changes when the server confirms it.</param>
    public void SetSpeed(int speed, bool changeSpeedOnClientInstant)
    {
        if (!IsReplay)
        {
            Prefs.Set(PlayerPrefsConst.BATTLE_SPEED, speed);
            Prefs.Flush(); // After a crash, the fight continues at this speed.
            remoteCommunication.InvokeEvent(
                ServerType.battle,
                RemoteEventName.battle_play_speed,
                new ChangeBattleSpeed(speed)
            );
        }

        PreBattleSpeed.Value = speed;
        if (IsReplay || changeSpeedOnClientInstant)
            ChangeSpeed(speed);
    }

    /// <summary>Changes the speed at once, without a request.</summary>
    void ChangeSpeed(int speed)
    {
        speed = Math.Clamp(speed, 0, Messages.Count);
        if (speed == CurrentSpeed.Value)
            return;

        CurrentSpeed.Value = speed;
        Clock.TimeScale = speed;
        battleMessenger.RaiseEvent(new BattleSpeedChanged(speed));
    }

    /// <summary>This cannot end a pause, because no snapshots are shown during a pause.</summary>
    void ApplyServerSpeed(UpdateBattleModelSignal signal)
    {
        if (signal.BattleUpdate.status == BattleStatus.Update)
            ChangeSpeed(Math.Max(signal.BattleUpdate.PlaySpeed, 1));
    }

    void OnStatusChanged(BattleStatusSignal signal)
    {
        bool isBeforeFight = signal.BattleStatus is BattleStatus.WaitingForOpponent or BattleStatus.Prepare;
        if (isBeforeFight && IsChangeSpeedAvailable())
            RequestLastSpeed();
        if (signal.BattleStatus != BattleStatus.Update)
            ChangeSpeed(1);
    }

    /// <summary>
    /// Requests the speed that is stored on this device, by the same message as the speed button. If it is normal, the
    /// server decides, which may know a faster one from another device.
    /// </summary>
    void RequestLastSpeed()
    {
        int stored = Prefs.GetInt(PlayerPrefsConst.BATTLE_SPEED, 1);
        if (stored != CurrentSpeed.Value)
            uiMessenger.Raise(Messages.ElementAtOrDefault(stored - 1) ?? BATTLE_SPEED_NORMAL);
    }
}
