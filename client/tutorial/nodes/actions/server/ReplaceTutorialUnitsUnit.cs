namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Asks the server to replace the tutorial's heroes by the ones that the player keeps.</summary>
public sealed class ReplaceTutorialUnitsUnit : TutorialUnit
{
    RemoteCommunication _remoteCommunication;

    [Inject]
    void Construct(RemoteCommunication remoteCommunication) => _remoteCommunication = remoteCommunication;

    protected override void InnerAction() =>
        _remoteCommunication.InvokeEvent(RemoteEventName.replace_tutorial_units, new SimpleStringDto());
}
