/*
 * Adds a handler for MiniGameResultReceivedEvent to the one that the base class already registers,
 * so one forge result calls SendRequest twice, but a collected craft only once.
 */
namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Sends the request for forged items a second time. The server combines both requests.</summary>
[Unused]
public sealed class SendRequestAfterMiniGameCompleteTrigger : SendRequestAfterCraftCompleteTrigger
{
    /// <summary>
    /// The base class keeps its messenger private, so this class needs a reference of its own.
    /// </summary>
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Subscribe()
    {
        base.Subscribe();
        _gameMessenger.Subscribe<MiniGameResultReceivedEvent>(OnEvent);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _gameMessenger.Unsubscribe<MiniGameResultReceivedEvent>(OnEvent);
    }

    void OnEvent(MiniGameResultReceivedEvent signal) => SendRequest(signal.ItemTemplateId);
}
