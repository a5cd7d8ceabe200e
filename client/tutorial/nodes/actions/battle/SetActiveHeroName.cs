namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Allows the player to drag only this hero. An empty name allows all heroes.</summary>
[Unused]
public sealed class SetActiveHeroName : TutorialUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HeroName;
    GhostsController _ghostsController;

    [Inject]
    void Construct(GhostsController ghostsController) => _ghostsController = ghostsController;

    protected override void Definition()
    {
        base.Definition();
        HeroName = ValueInput(nameof(HeroName), "");
    }

    protected override void InnerAction() => _ghostsController.SetTutorialActiveHero(_flow.GetValue(HeroName));
}
