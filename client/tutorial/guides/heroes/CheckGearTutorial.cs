/*
 * Compares the hero's own items with a target list when the step's action runs, and again after
 * each HeroEquipSignal, so gear that is already worn counts without a new event. Subclasses supply
 * the hero and the list. The signal's content is ignored, because Check reads the stored hero
 * anew.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Completes its quest when a hero wears certain items. Items that he is only trying on are ignored.</summary>
public class CheckGearTutorial : UberTutorialUnit
{
    UnitStorage _unitStorage;

    [Inject]
    void Construct(UnitStorage unitStorage) => _unitStorage = unitStorage;

    protected virtual string _unitTemplate => "";
    protected virtual List<TargetGearData> _targetItems => [];

    protected override void InnerAction()
    {
        base.InnerAction();
        Check();
    }

    protected override void Subscribe()
    {
        base.Subscribe();
        _gameMessenger.Subscribe<HeroEquipSignal>(OnHeroEquip);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _gameMessenger.Unsubscribe<HeroEquipSignal>(OnHeroEquip);
    }

    void OnHeroEquip(HeroEquipSignal signal) => Check();

    void Check()
    {
        if (IsGearCheckComplete())
            RaiseCompleteSignal(); // Also ends this tutorial.
    }

    /// <summary>
    /// A hero who isn't found gives false. TrueForAll accepts an empty list, so then finding the
    /// hero is enough.
    /// </summary>
    bool IsGearCheckComplete() =>
        _unitStorage.GetBattleUnitByTemplateId(_unitTemplate) is { } hero
        && _targetItems.TrueForAll(piece => hero.OriginalItemBySlot(piece.ArtifactSlot)?.BaseId == piece.ItemBaseId);
}
