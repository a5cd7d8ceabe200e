namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>Starts the tutorial at any lesson, as if the player had completed all lessons before it.</summary>
public static class TutorialLessons
{
    public static IEnumerable<string> GetLessonIds(GameContent content) =>
        content.Tables.Quests.Story.Where(quest => quest.Lesson is { IsLater: false }).Select(quest => quest.Id);

    /// <summary>Whether the player has completed all lessons of the first hour.</summary>
    public static bool AreAllCompleted(QuestData quests) =>
        !GetLessonIds(BuiltContent.Game).Any(lesson => quests.GetQuest(lesson) != null);

    /// <summary>Creates a client and a server with a new player at the beginning of this lesson.</summary>
    public static ClientServerPair StartAtLesson(string lesson, bool isDrawn = false)
    {
        var pair = new ClientServerPair(isDrawn: isDrawn);
        var server = pair.Server.Game;
        server.HasTutorial = true;
        int player = pair.GuestId;
        server.RunTurn(
            player,
            turn =>
            {
                turn.StartTutorial();
                turn.Publish(new PlayerSignedIn());
            }
        );

        foreach (string previous in GetLessonIds(BuiltContent.Game).TakeWhile(id => id != lesson))
        {
            // Two turns, as in the game: the client completes a lesson after its target was reached.
            server.RunTurn(player, turn => CompleteTarget(turn, previous));
            server.RunTurn(player, turn => CompleteLesson(turn, previous));
        }
        return pair;
    }

    /// <summary>Marks a lesson as completed, which usually the client does, and collects its reward.</summary>
    static void CompleteLesson(Turn turn, string lesson)
    {
        var quest = turn.Account.StoryQuests.Find(quest => quest.QuestId == lesson);
        quest.Status = QuestStatus.Completed;
        turn.ExecuteRequest(RemoteEventName.quest_complete, new SimpleStringDto { Data = quest.Id });
    }

    /// <summary>Does what the lesson asks for. The type player_event needs nothing.</summary>
    static void CompleteTarget(Turn turn, string lesson)
    {
        var template = turn.Content.Tables.Quests.Story.Find(quest => quest.Id == lesson);
        switch (template.Target)
        {
            case CraftQuest craft:
                var recipe = turn.Config.CraftRecipesMap[craft.RecipeTemplateId];
                turn.RecordCraft(recipe, turn.Grant(recipe.Result[0]));
                break;
            case SellItemQuest:
                turn.ExecuteRequest(
                    RemoteEventName.city_request_complete,
                    new ItemRequestUseModel { RequestId = turn.Account.Trades.Open[0].Uid }
                );
                break;
            case EquipQuest gear:
                // The id of an item begins with its base id, which the quest requires.
                var item = turn.Account.Inventory.FindLast(item => item.TemplateId.StartsWith(gear.TemplateId));
                turn.EquipItem(gear.HeroTemplateId, item.Id);
                break;
            case BattleQuest fight:
                // Null for a battle that only exists in the tutorial. Its lesson ends without a victory.
                var mission = turn.Config.GetMission(fight.MissionTemplateId);
                if (mission != null)
                    turn.GrantMissionVictory(mission, turn.Account.GetStrongestHeroes(mission));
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
