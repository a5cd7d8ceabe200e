/*
 * Searches the player's battle units for one that has the given template and carries the given
 * item in any of its slots.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Whether a hero wears an item.</summary>
[Unused]
public sealed class IsHeroHasArtifact : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HeroTemplateId;

    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> ArtifactId;
    UnitStorage _unitStorage;

    [Inject]
    void Constructor(UnitStorage unitStorage) => _unitStorage = unitStorage;

    protected override void Definition()
    {
        HeroTemplateId = ValueInput(nameof(HeroTemplateId), "");
        ArtifactId = ValueInput(nameof(ArtifactId), "");
        CreateInjectedOutput(
            "HeroHasArtifact",
            flow =>
            {
                string hero = flow.GetValue(HeroTemplateId);
                string artifact = flow.GetValue(ArtifactId);
                // Both conditions must hold for the same unit, so the item on another hero does
                // not count. A slot without an artifact yields null and does not match an item id.
                return _unitStorage.BattleUnits.Exists(unit =>
                    unit.TemplateId == hero && unit.ArtifactSlots.Values.Any(slot => slot.Artifact?.ItemId == artifact)
                );
            }
        );
    }
}
