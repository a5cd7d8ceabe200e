namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Sets the volume of the city's sounds for each screen that is opened.</summary>
public sealed class CitySoundsDisabler : Component
{
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Started() => Channel.AddHandler<EnterNodeMessage>(OnEnterNode);

    protected override void Destroyed() => Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);

    void OnEnterNode(EnterNodeMessage message) =>
        _gameMessenger.RaiseEvent(new SetCitySoundStatusSignal(message.Node.CitySoundsStatus));
}
