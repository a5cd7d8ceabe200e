/*
 * Brings a new player to a chosen lesson by playing through the earlier ones in table order.
 * BeginAt starts the tutorial and then spends two turns on each earlier lesson: Do performs what
 * the quest asks for, and the next turn completes the quest by request. AreOver checks the same
 * list of lessons against a player's quests.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>The first hour from any of its lessons on, for a player who has done all before it by the rules.</summary>
public static class Lessons
{
    /// <summary>
    /// The order of the story table matters, because BeginAt plays all lessons that come before the
    /// chosen one.
    /// </summary>
    public static IEnumerable<string> All(GameContent content) =>
        content.Rules.Quests.Story.Where(quest => quest.Lesson is { IsLater: false }).Select(quest => quest.Id);

    /// <summary>The player has the first hour behind him.</summary>
    public static bool AreOver(QuestData quests) =>
        !All(BuiltContent.Game).Any(lesson => quests.GetQuest(lesson) != null);

    /// <summary>A pair whose new player comes in at the beginning of a lesson.</summary>
    public static Pair BeginAt(string lesson, bool isDrawn = false)
    {
        var pair = new Pair(isDrawn: isDrawn);
        var server = pair.Server.Game;
        server.HasTutorial = true;
        int player = pair.Guest;
        server.Act(
            player,
            turn =>
            {
                turn.BeginTutorial();
                turn.Announce(new Arrived());
            }
        );
        // The first lesson leaves nothing to play. An id that is not in the list never stops the
        // loop, so all lessons get played.
        foreach (string before in All(BuiltContent.Game).TakeWhile(before => before != lesson))
        {
            server.Act(
                player,
                turn => Do(turn, turn.Content.Rules.Quests.Story.Find(quest => quest.Id == before).Target)
            );
            server.Act(
                player,
                turn =>
                {
                    // The quest must already be in the player's list. Its status is set directly,
                    // so completion does not depend on progress counted by Do. The request takes
                    // the id of the player's own quest, not that of the template.
                    var quest = turn.Account.StoryQuests.Find(quest => quest.QuestId == before);
                    quest.Status = QuestStatus.Completed;
                    turn.Ask(RemoteEventName.quest_complete, new SimpleStringDto { Data = quest.Id });
                }
            );
        }
        return pair;
    }

    static void Do(Turn turn, BaseQuestTarget target)
    {
        // A target of another type, or a battle whose mission is not found, does nothing here, and
        // BeginAt still completes the quest.
        switch (target)
        {
            case CraftQuest craft:
                var recipe = turn.Config.CraftRecipesMap[craft.RecipeTemplateId];
                // Nothing is crafted: the recipe's first result is granted, and the recipe is
                // learned from it.
                turn.LearnFrom(recipe, turn.Grant(recipe.Result[0]));
                break;
            case SellItemQuest:
                turn.Ask(
                    RemoteEventName.city_request_complete,
                    new ItemRequestUseModel { RequestId = turn.Account.Trades.Open[0].Uid }
                );
                break;
            case EquipQuest gear:
                // The target's id is only a prefix, and the latest matching item is used.
                turn.PutOn(
                    gear.HeroTemplateId,
                    turn.Account.Inventory.FindLast(item => item.TemplateId.StartsWith(gear.TemplateId)).Id
                );
                break;
            case BattleQuest fight when turn.Config.GetMission(fight.MissionTemplateId) is { } mission:
                turn.WinMission(mission, turn.Account.BestHeroes(mission));
                break;
            case BuildQuest house:
                turn.Grant(ItemType.BUILD.Of(house.TemplateId, 1));
                break;
            case TechnologyQuest research:
                turn.Grant(ItemType.TECH.Of(research.TemplateId, 1));
                break;
        }
    }
}
