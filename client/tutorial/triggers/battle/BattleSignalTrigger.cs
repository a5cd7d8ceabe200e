namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;
using Korvo.Engine;

/// <summary>Fires when a battle raises a signal of this type. Never fires outside of battles.</summary>
[Unused]
public abstract class BattleSignalTrigger<TSignal> : TutorialTrigger
    where TSignal : IBattleSignal
{
    BattleMessenger _battleMessenger;

    [Inject]
    void Construct(BattleMessenger battleMessenger = null) => _battleMessenger = battleMessenger;

    protected override void Subscribe() => _battleMessenger?.Subscribe<TSignal>(OnEvent);

    protected override void Unsubscribe() => _battleMessenger?.Unsubscribe<TSignal>(OnEvent);

    protected virtual bool IsTriggered(TSignal signal) => true;

    protected void OnEvent(TSignal signal)
    {
        if (IsWaiting && IsTriggered(signal))
            Fire();
    }
}
