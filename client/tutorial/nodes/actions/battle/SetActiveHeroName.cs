namespace Korvo.Tutorial;

using Korvo.Battle.UnitSpawn;
using Korvo.Engine;

/// <summary>Only this hero can be dragged; all of them, if none is named.</summary>
[Unused]
public sealed class SetActiveHeroName : TutorialUnit
{
    [Names(NamesAttribute.Id)]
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
