/*
 * Builds the server templates, client rows and scripts of the tutorial from its source tables.
 * Build is the entry point: it creates heroes, battles and lessons, then the rows that hold
 * lessons before a mission, then the announcements. Everything is added to the shared GameTables,
 * whose regular heroes must be complete beforehand because CreateHero copies from them.
 * CreateQuest receives the lesson built just before, while GetLastLessonId reads the table itself
 * and so does not depend on what has been built.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds the tutorial: its lessons, and the heroes and battles that only exist there.</summary>
static class TutorialBuilder
{
    /// <summary>
    /// Rows of this group leave the chain of lessons and follow its last ordinary lesson. The text
    /// must match the group in the table exactly, including case.
    /// </summary>
    const string LaterGroup = "later";

    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables.GetRowsById("tutorial-heroes").Values)
            game.Server.Tutorial.Heroes.Add(CreateHero(row, game));
        foreach (var row in tables.GetRowsById("tutorial-battles").Values)
        {
            var battle = new MissionDTO
            {
                Id = row.Id,
                MissionType = MissionTypes.TUTORIAL,
                DeckSizeUnit = row.GetInt("heroes"),
                PossibleItems = MissionBuilder.GetLoot(row, game),
            };
            // MissionTerms is keyed by the id of the battle, and this is where the experience for
            // heroes goes, since the MissionDTO above does not receive it.
            game.Server.MissionTerms[row.Id] = new() { HeroExperience = row.GetInt("learn") };
            EnemyBuilder.AddEnemies(battle, row, row.GetReference("land", "campaigns"), game);
            game.Server.Tutorial.Battles.Add(battle);
        }
        // Stays null until the first lesson is built. CreateQuest takes null as the start of the
        // chain.
        StoryQuestTemplate before = null;
        foreach (var row in tables.GetRowsById("tutorial-quests").Values)
        {
            // The order of the rows is the order of play: each quest is passed on as the
            // predecessor of the next. Three ordinary rows a, b, c wait for nothing, a and b
            // respectively.
            before = CreateQuest(row, before, tables);
            game.Server.Quests.Story.Add(before);
        }
        // One client row is made per mission, with the ids of all lessons that must come before
        // it. GroupBy collects lessons without a mission under a null key, hence the check. A
        // group has at least one lesson, so First cannot fail.
        foreach (var lessons in tables["tutorial-quests"].GroupBy(row => row.GetReference("before", "missions")))
            if (lessons.Key != null)
                game.AddClientRow(
                    "TutorialPlayerNotReadyOverrideConfig",
                    "Data",
                    new
                    {
                        MissionId = lessons.Key,
                        RequiredQuests = lessons.Select(lesson => lesson.Id),
                        MessageKey = lessons.First().RequireText("prepare_battle.before_" + lessons.Key),
                    }
                );
        foreach (var row in tables.GetRowsById("words").Values)
            AddAnnouncement(row, tables, game);
    }

    /// <summary>Returns the last lesson of the first hour. Announcements of later features follow it.</summary>
    static string GetLastLessonId(SourceTables tables) =>
        tables["tutorial-quests"].FindLast(lesson => lesson.Group != LaterGroup).Id;

    /// <summary>
    /// Adds the announcement of new content. New buildings are shown at once, and everything else waits for a quiet
    /// moment.
    /// </summary>
    static void AddAnnouncement(SourceRow row, SourceTables tables, GameTables game)
    {
        // Splits the shown things into buildings (true) and the rest (false). Either side may be
        // missing, and the lookup then gives an empty sequence.
        var shown = row.GetItems("shows").ToLookup(thing => thing.Type == ItemType.BUILD);
        // Buildings do not wait for the last lesson: their After list is empty, though the needs
        // of the row still apply. For "mill" with value 1 the quest is "new_mill" and its step
        // "ShowNewBuilding mill_1".
        foreach (var building in shown[true])
            AddQuest("new_" + building.Id, [], [$"ShowNewBuilding {building.Id}_{building.Value}"]);
        // The steps run from waiting, through the dialog and its end, to the recipes, so the order
        // of this list matters. Things that are not buildings are all announced with
        // ShowNewRecipe.
        AddQuest(
            row.Id,
            [GetLastLessonId(tables)],
            [
                "QuietMomentTrigger",
                $"PlayDialogHint Phrases=[{row.GetSpeakers("who", "citizens", "heroes").FirstOrDefault()}:{row.RequireText(row.Id + ".say")}]",
                "DialogEndTrigger",
                .. shown[false].Select(recipe => $"ScreenOpenTrigger CityScreenView yes\nShowNewRecipe {recipe.Id}"),
            ]
        );

        void AddQuest(string quest, List<string> after, List<string> steps)
        {
            // Steps are joined by line breaks and closed with the completing command, so a script
            // with one step has two lines. The key must equal VisualScript below, or the quest
            // would not name its script.
            game.Scripts[quest] = string.Join('\n', [.. steps, "TutorialComplete @QuestId"]);
            game.Server.Quests.Story.Add(
                new()
                {
                    Id = quest,
                    Target = new() { Type = QuestTargetType.player_event, RequiredCount = 1 },
                    IsDoneByClient = true,
                    Needs = row.GetItems("needs"),
                    After = after,
                    VisualScript = quest,
                    Lesson = new()
                    {
                        Stage = TutorialType.Finished,
                        IsLater = true,
                        IsOnlyNews = row.Group == "buildings",
                        IsServiceQuest = true,
                    },
                }
            );
        }
    }

    /// <summary>
    /// Makes a hero that exists for the tutorial by copying a regular one, and registers a currency
    /// row for its tokens under the new id.
    /// </summary>
    static TutorialHero CreateHero(SourceRow row, GameTables game)
    {
        string standsFor = row.GetReference("stands for", "heroes");
        // The client needs tokens for every hero, even for one who cannot be upgraded.
        game.AddClientRow(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = row.RequireText(standsFor + ".token"),
                Description = row.RequireText("token.text"),
                Icon = "icon_token_" + standsFor,
                IconSmall = "icon_token_" + standsFor,
            }
        );
        // The referenced hero must already be in the list, because a null from Find would fail at
        // the first use of person.
        var person = game.Server.Heroes.Find(hero => hero.Id == standsFor);
        // The factor for the characteristics that grow, 1 when the column is empty. At 1.5 a
        // growing value of 101 gives 151.5, which MathF.Round turns into 152.
        float strength = row.GetFloat("strength", 1);
        return new()
        {
            StandsFor = standsFor,
            Joins = row.GetEnum<TutorialType>("joins"),
            Weapon = row.GetReference("weapon", ItemBuilder.Tables),
            Template = new()
            {
                Id = row.Id,
                VisualId = person.VisualId,
                Role = person.Role,
                Perks = person.Perks,
                Growth = person.Growth,
                // Characteristics that do not grow with the level, such as speed, do not depend on the strength.
                Parameters = person.Parameters.ConvertAll(x => new CharacteristicModel
                {
                    Id = x.Id,
                    Value = person.Growth.Exists(grows => grows.Id == x.Id) ? MathF.Round(x.Value * strength) : x.Value,
                }),
            },
        };
    }

    /// <summary>
    /// Creates the quest of a lesson. It follows the previous lesson. Lessons about later features only follow the last
    /// one of the first hour.
    /// </summary>
    static StoryQuestTemplate CreateQuest(SourceRow row, StoryQuestTemplate previous, SourceTables tables)
    {
        // Keep these rows at the end of the table. A later lesson placed between ordinary ones
        // would also become the predecessor of the row below it.
        bool isLater = row.Group == LaterGroup;
        return new()
        {
            Id = row.Id,
            Target = QuestBuilder.CreateTarget(row),
            IsDoneByClient = row.GetBool("told by client"),
            Needs = row.GetItems("needs"),
            After = previous == null ? [] : [isLater ? GetLastLessonId(tables) : previous.Id],
            VisualScript = row.RequireContent(row.GetText("visualScript"), "tutorials", ".script"),
            Lesson = new()
            {
                Stage = row.GetEnum("stage", TutorialType.Finished),
                IsLater = isLater,
                IsServiceQuest = row.GetBool("isServiceQuest"),
                Brings = row.GetItems("brings"),
                Buyer = row.GetText("buyer") == null ? null : CreateBuyer(row),
            },
        };
    }

    /// <summary>
    /// Called only for a lesson whose buyer column is filled. The wish needs a text under the
    /// lesson's id with ".wish" added.
    /// </summary>
    static LessonBuyer CreateBuyer(SourceRow row) =>
        new()
        {
            Citizen = row.GetReference("buyer", "citizens"),
            Building = row.GetReference("at", "buildings"),
            Thing = row.GetReference("buys", ItemBuilder.Tables),
            Price = row.GetInt("for"),
            Wish = row.RequireText(row.Id + ".wish"),
        };
}
