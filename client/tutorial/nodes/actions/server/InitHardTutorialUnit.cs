namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Asks the server to start the guided part of the game.</summary>
public sealed class InitHardTutorialUnit : TutorialUnit
{
    RemoteCommunication _remoteCommunication;

    [Inject]
    void Construct(RemoteCommunication remoteCommunication) => _remoteCommunication = remoteCommunication;

    protected override void InnerAction() =>
        _remoteCommunication.InvokeEvent(RemoteEventName.init_hard_tutorial, new SimpleStringDto());
}
