namespace Korvo.Tutorial;

/// <summary>Does nothing. It exists because scripts can contain it.</summary>
[Unused]
public sealed class OpenHeroProfileScreen : TutorialUnit
{
    protected override void Definition()
    {
        base.Definition();
        // Scripts can contain this input, but it has no effect.
        ValueInput("UnitId", "");
    }

    protected override void InnerAction() { }
}
