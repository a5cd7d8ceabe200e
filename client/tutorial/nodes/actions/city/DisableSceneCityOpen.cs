namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Does nothing: scripts that name it go on.</summary>
public sealed class DisableSceneCityOpen : TutorialUnit
{
    protected override void InnerAction() { }
}
