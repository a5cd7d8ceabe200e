namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Sends the player to the beginning of the guided part of the game. The client begins anew after it.
/// </summary>
[Unused]
public sealed class InitHardTutorialTask(RemoteCommunication remoteCommunication, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        remoteCommunication.InvokeEvent(RemoteEventName.init_hard_tutorial, new SimpleStringDto(), _ => TaskComplete());
    }
}
