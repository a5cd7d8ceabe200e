/*
 * Turns the tutorial tables into server templates, client config rows and client scripts. Build
 * handles heroes, battles, lessons and announcements in turn and writes all results into the
 * GameTables it receives, which is the state the methods share. The regular heroes must already be
 * in game.Server.Heroes, because Hero derives each tutorial hero from one of them. Quest chains
 * the lessons by table order, and LastLesson gives the point that later lessons and announcements
 * wait for.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds the tutorial: its lessons, and the heroes and battles that only exist there.</summary>
static class Tutorial
{
    /// <summary>
    /// Group of the lessons that follow the last ordinary lesson instead of the row above them. The
    /// comparison is case-sensitive, so any other spelling makes a lesson ordinary.
    /// </summary>
    const string Later = "later";

    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables.ById("tutorial-heroes").Values)
            game.Server.Tutorial.Heroes.Add(Hero(row, game));
        foreach (var row in tables.ById("tutorial-battles").Values)
        {
            var battle = new MissionDTO
            {
                Id = row.Id,
                MissionType = MissionTypes.TUTORIAL,
                DeckSizeUnit = row.Number("heroes"),
                PossibleItems = Missions.Loot(row, game),
            };
            // The experience is stored beside the battle under the same id, not in the MissionDTO,
            // so the two ids must stay equal.
            game.Server.MissionTerms[row.Id] = new() { HeroExperience = row.Number("learn") };
            LineUps.Fill(battle, row, row.Reference("land", "campaigns"), game);
            game.Server.Tutorial.Battles.Add(battle);
        }
        // Null means that no lesson has been built yet, which gives the first one an empty After
        // list.
        StoryQuestTemplate before = null;
        foreach (var row in tables.ById("tutorial-quests").Values)
        {
            // Each result becomes the predecessor of the next row, so moving a row changes the
            // chain. Ordinary rows a, b, c get After [], [a], [b].
            before = Quest(row, before, tables);
            game.Server.Quests.Story.Add(before);
        }
        // Lessons that name the same mission share one client row, which lists all their ids as
        // required. Lessons without a mission fall into the group with the null key, which is
        // skipped.
        foreach (var lessons in tables["tutorial-quests"].GroupBy(row => row.Reference("before", "missions")))
            if (lessons.Key != null)
                game.Show(
                    "TutorialPlayerNotReadyOverrideConfig",
                    "Data",
                    new
                    {
                        MissionId = lessons.Key,
                        RequiredQuests = lessons.Select(lesson => lesson.Id),
                        MessageKey = lessons.First().Key("prepare_battle.before_" + lessons.Key),
                    }
                );
        foreach (var row in tables.ById("words").Values)
            AddWord(row, tables, game);
    }

    /// <summary>Returns the last lesson of the first hour. Announcements of later features follow it.</summary>
    static string LastLesson(TableFolder tables) =>
        tables["tutorial-quests"].FindLast(lesson => lesson.Group != Later).Id;

    /// <summary>
    /// Adds the announcement of new content. New buildings are shown at once, and everything else waits for a quiet
    /// moment.
    /// </summary>
    static void AddWord(Row row, TableFolder tables, GameTables game)
    {
        // A lookup returns an empty sequence for a missing key, so a row that shows only
        // buildings, or none, needs no special case.
        var shown = row.Amounts("shows").ToLookup(thing => thing.Type == ItemType.BUILD);
        // Each building gets a quest of its own with no predecessor. A building "forge" with value
        // 2 becomes quest "new_forge" with the step "ShowNewBuilding forge_2".
        foreach (var building in shown[true])
            Add("new_" + building.Id, [], [$"ShowNewBuilding {building.Id}_{building.Value}"]);
        // This quest is added even when the row shows nothing but buildings, and then it consists
        // of the dialog alone. Each recipe step contains a line break and so adds two lines to the
        // script.
        Add(
            row.Id,
            [LastLesson(tables)],
            [
                "QuietMomentTrigger",
                $"PlayDialogHint Phrases=[{row.Speakers("who", "citizens", "heroes").FirstOrDefault()}:{row.Key(row.Id + ".say")}]",
                "DialogEndTrigger",
                .. shown[false].Select(recipe => $"ScreenOpenTrigger CityScreenView yes\nShowNewRecipe {recipe.Id}"),
            ]
        );

        void Add(string quest, List<string> after, List<string> steps)
        {
            // The script is stored under the quest's own id, which VisualScript below repeats. The
            // completing line is appended here, so callers must not pass it.
            game.Scripts[quest] = string.Join('\n', [.. steps, "TutorialComplete @QuestId"]);
            game.Server.Quests.Story.Add(
                new()
                {
                    Id = quest,
                    Target = new() { Type = QuestTargetType.player_event, RequiredCount = 1 },
                    IsDoneByClient = true,
                    Needs = row.Amounts("needs"),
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

    static TutorialHero Hero(Row row, GameTables game)
    {
        // The token row below is keyed by the tutorial hero's own id, while its name and icons
        // come from the hero it stands for.
        string standsFor = row.Reference("stands for", "heroes");
        // The client needs tokens for every hero, even for one who cannot be upgraded.
        game.Show(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = row.Key(standsFor + ".token"),
                Description = row.Key("token.text"),
                Icon = "icon_token_" + standsFor,
                IconSmall = "icon_token_" + standsFor,
            }
        );
        // Find returns null for an unknown hero and the result is used unchecked, so the hero must
        // have been built before.
        var person = game.Server.Heroes.Find(hero => hero.Id == standsFor);
        // Without a strength the factor is 1. With 0.5, a growing characteristic of 120 becomes
        // 60, while one of 120 that does not grow stays 120.
        float strength = row.Decimal("strength", 1);
        // Parameters gets new objects, so the scaling does not touch the regular hero. The Growth
        // list is handed over as it is.
        return new()
        {
            StandsFor = standsFor,
            Joins = row.One<TutorialType>("joins"),
            Weapon = row.Reference("weapon", Items.Tables),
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
    static StoryQuestTemplate Quest(Row row, StoryQuestTemplate before, TableFolder tables)
    {
        // Later rows belong below the ordinary ones. For a, b, then later rows x and y, both x and
        // y follow b, although y stands below x.
        bool isLater = row.Group == Later;
        return new()
        {
            Id = row.Id,
            Target = Quests.Target(row),
            IsDoneByClient = row.Yes("told by client"),
            Needs = row.Amounts("needs"),
            After = before == null ? [] : [isLater ? LastLesson(tables) : before.Id],
            VisualScript = row.Made(row.Text("visualScript"), "tutorials", ".script"),
            Lesson = new()
            {
                Stage = row.One("stage", TutorialType.Finished),
                IsLater = isLater,
                IsServiceQuest = row.Yes("isServiceQuest"),
                Brings = row.Amounts("brings"),
                Buyer = row.Text("buyer") == null ? null : Buyer(row),
            },
        };
    }

    static LessonBuyer Buyer(Row row) =>
        new()
        {
            Citizen = row.Reference("buyer", "citizens"),
            Building = row.Reference("at", "buildings"),
            Thing = row.Reference("buys", Items.Tables),
            Price = row.Number("for"),
            Wish = row.Key(row.Id + ".wish"),
        };
}
