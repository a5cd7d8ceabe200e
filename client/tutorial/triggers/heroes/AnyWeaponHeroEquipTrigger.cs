/*
 * Accepts an equip signal if it names the hero from the script and the equipped item is a weapon.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;

/// <summary>Fires when this hero has equipped a weapon.</summary>
[Unused]
public sealed class AnyWeaponHeroEquipTrigger : SignalTrigger<HeroEquipSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HeroId;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Definition()
    {
        base.Definition();
        HeroId = ValueInput(nameof(HeroId), "");
    }

    /// <summary>
    /// ArtifactId identifies a single item rather than its template, hence the lookup by UID. If
    /// that finds nothing, the pattern fails on null and the signal is ignored.
    /// </summary>
    protected override bool IsTriggered(HeroEquipSignal signal) =>
        signal.HeroId == _flow.GetValue(HeroId)
        && _artifactsStorage.GetArtifactByUID(signal.ArtifactId) is { IsWeapon: true };
}
