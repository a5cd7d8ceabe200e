/*
 * Starts the push controller and passes on the log session's id as it is now. A later change by
 * UpdateLogSessionId is not passed on here.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;
using Korvo.Services;

/// <summary>Starts the service for push notifications.</summary>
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
