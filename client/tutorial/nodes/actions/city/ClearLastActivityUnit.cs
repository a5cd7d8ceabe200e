namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Clears the stored type of the last battle, which the town's button for battles opens.</summary>
[Unused]
public sealed class ClearLastActivityUnit : TutorialUnit
{
    protected override void InnerAction() => Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, "");
}
