/*
 * Turns a received TSignal into a call of Fire, provided the trigger is waiting and the subclass
 * accepts the signal.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Fires when the game raises a signal of this type.</summary>
public abstract class SignalTrigger<TSignal> : TutorialTrigger
    where TSignal : IGameSignal
{
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Subscribe() => _gameMessenger.Subscribe<TSignal>(OnEvent);

    protected override void Unsubscribe() => _gameMessenger.Unsubscribe<TSignal>(OnEvent);

    /// <summary>
    /// Override this to judge a signal by its content; otherwise its type alone suffices.
    /// </summary>
    protected virtual bool IsTriggered(TSignal signal) => true;

    void OnEvent(TSignal signal)
    {
        // A signal that arrives while the trigger isn't waiting is dropped, not remembered.
        if (IsWaiting && IsTriggered(signal))
            Fire();
    }
}
