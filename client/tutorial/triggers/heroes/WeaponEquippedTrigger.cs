/*
 * Finds the equipped item by its UID and compares its base id with the id from the script. The
 * hero in the signal is not checked.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;

/// <summary>Fires when any hero has equipped this weapon, in any rarity.</summary>
public sealed class WeaponEquippedTrigger : SignalTrigger<HeroEquipSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> WeaponTemplateId;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Definition()
    {
        base.Definition();
        WeaponTemplateId = ValueInput(nameof(WeaponTemplateId), "");
    }

    /// <summary>
    /// Gear shares its BaseId across rarities, so the input must hold that id, not the template id
    /// of one rarity. An item that is not found does not match.
    /// </summary>
    protected override bool IsTriggered(HeroEquipSignal signal) =>
        _artifactsStorage.GetArtifactByUID(signal.ArtifactId) is { } weapon
        && weapon.BaseId == _flow.GetValue(WeaponTemplateId);
}
