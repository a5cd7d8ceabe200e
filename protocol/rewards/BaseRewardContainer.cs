/*
 * Describes a reward through one common set of getters, with RewardType telling the variants
 * apart. The Get methods of the base class return an empty text or list, so callers can ask a
 * container without knowing its class, and a subclass overrides only what it can supply. Where a
 * Variant attribute names a value, RewardType returns the same one, so change both together.
 */
namespace Korvo.Game.Rewards;

/// <summary>A reward that the client shows to the player.</summary>
[Discriminator("RewardType")]
public class BaseRewardContainer
{
    public virtual RewardsType RewardType => RewardsType.Simple;

    public virtual string GetProductId() => "";

    public virtual string GetMainIcon() => "";

    /// <summary>What the player has got, as changes of the inventory.</summary>
    public virtual List<InventoryItemDto> GetRewards() => [];

    /// <summary>The contents as they were listed in the shop.</summary>
    public virtual List<ShortItemDto> GetRewardsFromSource() => [];
}

[Variant(RewardsType.Character)]
public sealed class CharacterRewardContainer : BaseRewardContainer
{
    public override RewardsType RewardType => RewardsType.Character;
}

/// <summary>
/// GetRewards stays empty here, because the level-up is described by the fields and not by items.
/// </summary>
[Variant(RewardsType.MasterLevelup)]
public sealed class MasterLevelUpRewardContainer : BaseRewardContainer
{
    public string MasterId;
    public string BuildingType;
    public int MasterLevel;

    public override RewardsType RewardType => RewardsType.MasterLevelup;
}

[Variant(RewardsType.CraftRarity)]
public sealed class CraftRarityContainer : BaseRewardContainer
{
    public InventoryItemDto ResultItem;

    public override RewardsType RewardType => RewardsType.CraftRarity;

    /// <summary>
    /// Wraps the single item in a new list on each call, so adding to that list does not change the
    /// container.
    /// </summary>
    public override List<InventoryItemDto> GetRewards() => [ResultItem];
}

[Variant(RewardsType.GrindProgressUp)]
public sealed class GrindProgressUpContainer : BaseRewardContainer
{
    public string Icon;

    public override RewardsType RewardType => RewardsType.GrindProgressUp;
}
