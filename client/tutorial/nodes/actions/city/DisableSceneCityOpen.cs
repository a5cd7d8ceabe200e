namespace Korvo.Tutorial;

/// <summary>Does nothing: scripts that name it go on.</summary>
[Unused]
public sealed class DisableSceneCityOpen : TutorialUnit
{
    protected override void InnerAction() { }
}
