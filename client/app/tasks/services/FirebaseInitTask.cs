namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;
using Korvo.Services;

/// <summary>Connects to the service that sends messages to the player's device.</summary>
public sealed class FirebaseInitTask(GameMessenger gameMessenger, FirebasePushController pushController)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        pushController.Init();
        FirebaseController.SetSession(QuibrelLog.GetSessionID);
        TaskComplete();
    }
}
