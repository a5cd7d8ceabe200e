/*
 * Moves the player towards story quests that have no lesson and whose predecessors are all
 * rewarded. PursueQuestGoals first tries to meet a quest's needs, then takes one step towards its
 * target: crafting, promoting a hero or practising a recipe. Rewards are not collected here, and a
 * quest opens its successors only once its status is Collected.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

// The quests that are left after the story.
sealed partial class TownPlanner
{
    void PursueQuestGoals()
    {
        // The filter runs lazily, so each quest is tested against the account as the steps for
        // earlier quests have left it.
        foreach (var goal in turn.Content.Tables.Quests.Story.Where(IsNextQuest))
        {
            // The needs come first: the account is searched for the quest only after they are met.
            if (
                !TryReachAll(goal.Needs, TryMeetRequirement)
                || !_account.StoryQuests.Exists(given => given.QuestId == goal.Id)
            )
                continue;
            // A craft quest without a recipe id falls through to the later cases.
            if (goal.Target is CraftQuest { RecipeTemplateId: { Length: > 0 } recipe })
                CraftItems(_config.CraftRecipes.Find(step => step.TemplateId == recipe), 1);
            else if (goal.Target.Type == QuestTargetType.Unit_rarity)
                PromoteHero();
            else if (goal.Counts == EveningReport.MasteryStatistic)
                PractiseRecipe();
        }
    }

    /// <summary>
    /// The level must exceed the hero's: for a hero of floor 10, the player must have reached floor
    /// 11.
    /// </summary>
    bool CanUnlockHero(PlayerUnitDto hero) =>
        !hero.IsAvailable
        && _account.Info.TowerLevel > turn.Content.Tables.Heroes.Find(one => one.Id == hero.TemplateId).TowerLevel
        && CanSpare(GetTokenPrice(hero));

    /// <summary>Whether a quest comes next: it has not been rewarded yet, but all quests before it have.</summary>
    bool IsNextQuest(StoryQuestTemplate quest) =>
        quest.Lesson == null
        && !IsQuestRewarded(quest.Id)
        && quest.After.Count > 0
        && quest.After.TrueForAll(IsQuestRewarded);

    bool IsQuestRewarded(string quest) =>
        _account.StoryQuests.Exists(given => given.QuestId == quest && given.Status == QuestStatus.Collected);

    /// <summary>Raises the rarity of the hero who is closest to the highest rarity.</summary>
    void PromoteHero()
    {
        // Rarity decides, and tokens only break ties. Without a candidate, the result is null.
        var hero = _account
            .Heroes.Where(hero => hero is { IsAvailable: true, IsMaxRarity: false })
            .MaxBy(hero => (hero.Rarity, _account.CountItems(GetTokenPrice(hero).Id)));
        if (hero != null)
            TryBuy(
                [GetTokenPrice(hero), .. hero.UpgradeRarityPrice],
                unit_up,
                new UnitUpRequestDto
                {
                    UnitId = hero.Id,
                    EventCmd = UnitUpRequestDto.RARITY_UP_CMD_EVENT,
                    Level = (int)hero.Rarity + 1,
                }
            );
    }

    static ShortItemDto GetTokenPrice(PlayerUnitDto hero) =>
        ItemType.TOKEN_RARITY.Of(hero.TemplateId, hero.UpgradeRarityTokenCount);

    /// <summary>Fills the free craft slots with the recipe that can be mastered in the shortest time.</summary>
    void PractiseRecipe()
    {
        // The shortest time is crafts left times progress per craft: 10 x 60 = 600 beats 3 x 300 =
        // 900. If nothing qualifies, the default tuple yields a null recipe.
        var next = _account
            .GetKnownRecipes()
            .Where(recipe => turn.CanUseRecipe(recipe) && recipe.Ingredients.TrueForAll(part => part.Type.IsAmount))
            .Select(recipe =>
                (Recipe: recipe, Left: EveningReport.CountCraftsToMaster(_config, _account, recipe.TemplateId))
            )
            .Where(one => one.Left is > 0 and < long.MaxValue)
            .OrderBy(one => one.Left * one.Recipe.ProgressNeed)
            .FirstOrDefault()
            .Recipe;
        if (next != null)
            CraftItems(next, _account.Limits.CraftSlotLimit - _account.RunningCrafts.Count);
    }
}
