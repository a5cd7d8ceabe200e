/*
 * Answers the card's questions from a PlayerUnit, from its "hp" stat and from the item in its main
 * hand. The stat and the item are looked up again on each read, so a changed weapon shows without
 * a refresh of the card. PlayerUnit has to be set first; only IsUnitExist accepts null.
 */
namespace Korvo.Battle.Model;

using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The card of one of the player's own heroes.</summary>
public sealed class PlayerUnitDeckSlotModel : UnitDeckSlotModel
{
    [Ignore]
    public PlayerUnit PlayerUnit;

    public override string UnitTemlate => PlayerUnit.TemplateId;
    public override UnitRoleTemplateDTO ClassRole => PlayerUnit.ClassRole;
    public override bool IsWoman => PlayerUnit.IsWoman;
    public override string ModelToLoad => PlayerUnit.GetVisualWithLOD0();
    public override bool IsUnitExist => PlayerUnit != null;
    public override string FormattedHP => Health?.FormattedValue ?? "";
    public override int Level => PlayerUnit.Level;
    public override Rarity Rarity => PlayerUnit.Rarity;
    /// <summary>
    /// Feeds the deck's placed power. It is separate from Raiting, which the server's updates set.
    /// </summary>
    public override int GearScore => PlayerUnit.Rating;
    public override bool IsHaveRune => Weapon?.IsHaveRune ?? false;
    public override string RuneIconBattle => Weapon?.RuneIconBattle ?? "";

    [Unused]
    public override string RuneEffectBattleCardIcon => Weapon?.RuneEffectBattleCardIcon ?? "";
    public override AvatarSourceData BattleAvatarData => PlayerUnit.BattleAvatarData;
    public override int MaxHealth => Health?.IntValue ?? 0;
    public override string VisualId => PlayerUnit.VisualId;
    public override string ClassIcon => PlayerUnit.ClassIcon;
    public override string NameLocale => PlayerUnit.NameLocale;

    /// <summary>
    /// The full stat, unlike UnitHP, which is a share from 0 to 1. Its readers turn null into "" or
    /// 0.
    /// </summary>
    CharacteristicItem Health => PlayerUnit.CharacteristicsContainer.GetStat("hp");
    ItemArtifact Weapon => PlayerUnit.ItemBySlot(ArtifactSlot.MAIN_HAND);
}
