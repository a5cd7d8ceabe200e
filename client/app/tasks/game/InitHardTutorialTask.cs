namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Resets the player to the start of the first tutorial. The client must restart afterwards.</summary>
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
