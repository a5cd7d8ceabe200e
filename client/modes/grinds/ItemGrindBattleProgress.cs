/*
 * Wraps one row of an expedition's reward track so that it can be shown like an item. The texts
 * and icons come straight from the row, but the status is worked out on each read from the
 * storage's next step, which depends on the win count. A step's status is therefore only
 * meaningful while its own expedition is the selected one.
 */
namespace Korvo.GrindBattles;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A step on the reward track of an expedition, shown like an item.</summary>
public sealed class ItemGrindBattleProgress(
    GrindBattleProgressionDTO dto,
    GrindBattlesStorage grindBattlesStorage,
    ItemContext context
) : ShownItem(context)
{
    public enum ProgressStatus
    {
        Completed,
        Next,
        Normal,
    }

    public override ItemType ItemType => ItemType.NONE;
    public override string ItemIcon => dto.MainIcon;
    public override Rarity ItemRarity => Rarity.Common;
    public override int ItemLevel => 1;
    public override string MainCategory => "";
    public override string SubCatagory => "";
    public override string LocalizedDescription => dto.Description;

    public UpgradeBattleType Type => dto.Type;
    public string SmallIcon => dto.SmallIcon;

    [Unused]
    public string BigIcon => dto.BigIcon;

    /// <summary>The number of wins that the step requires.</summary>
    public int Requirements => (int)dto.Requirements;
    public string UpgradeValue => dto.UpgradeValue;
    public bool IsNeedShowValue => !string.IsNullOrEmpty(UpgradeValue);

    [Unused]
    public UpgradeBattleType UpgradeBattleType => Type;

    /// <summary>
    /// The table counts difficulties from 1 and the names from 0, so a 0 here yields "Unknown
    /// difficulty".
    /// </summary>
    [Unused]
    public string DifficultyNameKey => DifficultyLocalizations.Get(dto.Difficulty - 1);

    [Unused]
    public bool IsLast => grindBattlesStorage.ProgressItems.LastOrDefault() == this;

    public ProgressStatus Status
    {
        get
        {
            // No next step means that the wins have reached the last requirement. With steps at 3,
            // 5 and 10 and 4 wins, the next is 5, so 3 is completed and 10 is normal.
            if (grindBattlesStorage.NextProgressItem is not { } next || Requirements < next.Requirements)
                return ProgressStatus.Completed;
            return next == this ? ProgressStatus.Next : ProgressStatus.Normal;
        }
    }

    [Unused]
    public ProgressStatus StatusForPoints => Status;

    public sealed class Factory : Factory<GrindBattleProgressionDTO, ItemGrindBattleProgress>;
}
