namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Lets the button for battles forget where the last one was.</summary>
[Unused]
public sealed class ClearLastActivityUnit : TutorialUnit
{
    protected override void InnerAction() => Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, "");
}
