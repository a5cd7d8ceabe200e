/*
 * Holds rewards whose contents are a list of items, together with the variants that the client
 * tells apart by RewardType. Many variants add nothing but their own RewardType and inherit the
 * list and GetRewards; others add ids that say what the reward is about. A new variant needs its
 * own RewardType override, because otherwise it reports itself as Simple.
 */
namespace Korvo.Game.Rewards;

/// <summary>A reward that is a list of items.</summary>
[Variant(RewardsType.Simple)]
public class SimpleRewardContainer : BaseRewardContainer
{
    /// <summary>
    /// Stays null until it is set, and GetRewards then returns null too, unlike the empty list of
    /// the base class.
    /// </summary>
    public List<InventoryItemDto> Reward;

    public override RewardsType RewardType => RewardsType.Simple;

    /// <summary>
    /// Hands out the list itself and not a copy, so a caller that changes it changes the container.
    /// </summary>
    public override List<InventoryItemDto> GetRewards() => Reward;
}

[Variant(RewardsType.ExtractedResources)]
public sealed class ExtractedResourcesRewardContainer : SimpleRewardContainer
{
    public override RewardsType RewardType => RewardsType.ExtractedResources;
}

[Variant(RewardsType.Mail)]
public sealed class MailRewardContainer : SimpleRewardContainer
{
    public override RewardsType RewardType => RewardsType.Mail;
}

[Variant(RewardsType.Ladder)]
public sealed class LadderRewardContainer : SimpleRewardContainer
{
    public override RewardsType RewardType => RewardsType.Ladder;
}

[Variant(RewardsType.Quest)]
public sealed class QuestRewardContainer : SimpleRewardContainer
{
    public override RewardsType RewardType => RewardsType.Quest;
}

/// <summary>
/// Adds the craft ids and the recipe to the inherited list of items, which GetRewards still
/// returns.
/// </summary>
[Variant(RewardsType.RecipeMastering)]
public sealed class RecipeMasteringRewardContainer : SimpleRewardContainer
{
    public string CurrentCraftId;
    public string NewCraftId;
    public string RecipeTemplateId;
    public bool IsMaxMastering;

    public override RewardsType RewardType => RewardsType.RecipeMastering;
}

[Variant(RewardsType.Worker)]
public sealed class WorkerRewardContainer : SimpleRewardContainer
{
    public string WorkerId;
    public string TemplateId;

    public override RewardsType RewardType => RewardsType.Worker;

    /// <summary>
    /// Hides the inherited Reward list: even if it is filled, callers of GetRewards get no items,
    /// and the worker is found only through WorkerId and TemplateId.
    /// </summary>
    public override List<InventoryItemDto> GetRewards() => [];
}

[Variant(RewardsType.NewBuilding)]
public sealed class NewBuildingSoftTutorRewardContainer : SimpleRewardContainer
{
    public string NewBuildingId;

    public override RewardsType RewardType => RewardsType.NewBuilding;
}

[Variant(RewardsType.NewRecipeSoftTutor)]
public sealed class NewRecipeSoftTutorRewardContainer : SimpleRewardContainer
{
    public string NewRecipeId;

    public override RewardsType RewardType => RewardsType.NewRecipeSoftTutor;
}

[Variant(RewardsType.LabyrinthChest)]
public sealed class LabyrinthChestRewardContainer : SimpleRewardContainer
{
    public override RewardsType RewardType => RewardsType.LabyrinthChest;
}

/// <summary>Created only by the client, when the labyrinth is completed.</summary>
[Variant]
public sealed class LabyrinthFinishFakeRewardContainer : SimpleRewardContainer
{
    /// <summary>
    /// The value appears only here and not in the Variant attribute, since this container is not
    /// read from a reply.
    /// </summary>
    public override RewardsType RewardType => RewardsType.LabyrinthFinish;
}

[Variant(RewardsType.ChestReward)]
public sealed class ChestRewardContainer : SimpleRewardContainer
{
    /// <summary>
    /// Identifies the chest; the items from it are in the inherited Reward list.
    /// </summary>
    public string ChestId;

    public override RewardsType RewardType => RewardsType.ChestReward;
}
