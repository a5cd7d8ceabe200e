/*
 * Uses a number in the preferences as a flag: 0 allows the report, and 1 prevents it on later
 * starts.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Reports a new installation once.</summary>
public sealed class FirebaseSendInstallIfNeedTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (Prefs.GetInt(PlayerPrefsConst.FIREBASE_INSTALLED_KEY) == 0)
        {
            // The flag is set after the call, so an exception here leaves the report for the next
            // start.
            FirebaseController.SendCustom("Install");
            Prefs.Set(PlayerPrefsConst.FIREBASE_INSTALLED_KEY, 1);
        }
        TaskComplete();
    }
}
