namespace Korvo.Tutorial;

/// <summary>Does nothing: scripts that name it go on.</summary>
[Unused]
public sealed class OpenHeroProfileScreen : TutorialUnit
{
    protected override void Definition()
    {
        base.Definition();
        // Scripts may write it; nothing depends on it.
        ValueInput("UnitId", "");
    }

    protected override void InnerAction() { }
}
