/*
 * Answers the card's questions about a hero by forwarding them to the squad's LabyrinthUnit.
 * Nothing is cached, so a change of the unit shows at the next read, but raises no notification
 * here. The field has to be set before the card is used or sorted, since only IsUnitExist copes
 * with null.
 */
namespace Korvo.Battle.Model;

using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;

/// <summary>The card of a hero from the labyrinth's squad.</summary>
public sealed class LabyrinthUnitDeckSlotModel : UnitDeckSlotModel
{
    [Ignore]
    public LabyrinthUnit LabyrinthUnit;

    /// <summary>
    /// The key by which the base class orders cards, compared ordinally.
    /// </summary>
    public override string UnitTemlate => LabyrinthUnit.TemplateId;
    public override UnitRoleTemplateDTO ClassRole => LabyrinthUnit.ClassRole;
    public override bool IsWoman => LabyrinthUnit.IsWoman;
    public override string ModelToLoad => LabyrinthUnit.GetVisualWithLOD0();
    public override bool IsUnitExist => LabyrinthUnit != null;
    /// <summary>
    /// Empty if the unit has no "hp" stat. MaxHealth does not use this lookup; it comes from the
    /// unit itself.
    /// </summary>
    public override string FormattedHP => LabyrinthUnit.CharacteristicsContainer.GetStat("hp")?.FormattedValue ?? "";
    public override int Level => LabyrinthUnit.Level;
    public override Rarity Rarity => LabyrinthUnit.Rarity;
    public override int GearScore => LabyrinthUnit.GearScore;
    public override bool IsHaveRune => LabyrinthUnit.IsHaveRune;
    public override string RuneIconBattle => LabyrinthUnit.RuneIconBattle?.RuntimeKey ?? "";

    [Unused]
    public override string RuneEffectBattleCardIcon => LabyrinthUnit.RuneEffectBattleCardIcon;

    [Unused]
    public override string RuneEffectName => LabyrinthUnit.RuneEffectName ?? "";
    public override AvatarSourceData BattleAvatarData => LabyrinthUnit.AvatarData;
    public override int MaxHealth => LabyrinthUnit.MaxHealth;
    public override string VisualId => LabyrinthUnit.VisualId;
    public override string ClassIcon => LabyrinthUnit.ClassIcon;
    public override string NameLocale => LabyrinthUnit.LocalizedName;
}
