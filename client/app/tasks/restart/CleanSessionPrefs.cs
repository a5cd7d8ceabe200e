namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Clears preferences that are only valid for one session.</summary>
public sealed class CleanSessionPrefs(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, "");
        TaskComplete();
    }
}
