namespace Korvo.Tutorial;

/// <summary>Does nothing. It exists because scripts can contain it.</summary>
[Unused]
public sealed class DisableSceneCityOpen : TutorialUnit
{
    protected override void InnerAction() { }
}
