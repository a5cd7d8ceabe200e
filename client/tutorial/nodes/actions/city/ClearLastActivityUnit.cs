namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Resets the last type of battle, to which the town's button for battles would lead.</summary>
[Unused]
public sealed class ClearLastActivityUnit : TutorialUnit
{
    protected override void InnerAction() => Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, "");
}
