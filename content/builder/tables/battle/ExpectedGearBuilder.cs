/*
 * Walks through the story missions in table order and records the level and gear expected at each
 * one. The level and the gear of the heroes carry over from mission to mission, starting with what
 * a new player has, and rows of "expectations" change them. Each mission stores a snapshot, and
 * OldGear looks back through these.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Builds the level and gear that players are expected to have for each mission of the story.</summary>
static class ExpectedGearBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        var changes = tables["expectations"].ToLookup(row => row.GetReference("from", "missions"));
        var story = new List<Expectation>();
        var gear = new Dictionary<string, List<string>>();
        int level = 1;
        foreach (string hero in tables.GetRow("new-player", "heroes").GetWords("has"))
            EquipHero(hero, tables["new-player"].Find(row => row.Id == hero + " wears")?.GetItems("has") ?? []);

        foreach (var mission in tables["missions"].Where(IsStoryMission))
        {
            // Changes apply from this mission on, so they come before its snapshot.
            foreach (var row in changes[mission.Id])
            {
                level = row.GetInt("level", level);
                foreach (string hero in row.GetReferences("who", "heroes"))
                    EquipHero(hero, row.GetItems("puts on"));
            }

            // Copying the dictionary is enough, because EquipHero replaces a hero's list and never
            // alters it.
            var expected = new Expectation { Level = level, Gear = new(gear) };
            game.Server.Battle.Expectations[mission.Id] = expected;
            story.Add(expected);

            // Holds this mission and up to MissionsUntilOutdated before it. A hero who joined
            // within that span gets the earliest gear he has there.
            var recent = story.TakeLast(Expectation.MissionsUntilOutdated + 1).ToList();
            foreach (string hero in gear.Keys)
                expected.OldGear[hero] = recent.First(earlier => earlier.Gear.ContainsKey(hero)).Gear[hero];
        }

        // Only side missions have a value in the column "after".
        bool IsStoryMission(SourceRow mission) =>
            mission.GetText("after") == null && game.Config.GetMission(mission.Id)?.Type != "EVENT";

        void EquipHero(string hero, List<ShortItemDto> newItems)
        {
            var pieces = newItems
                .Select(thing => game.Config.ItemArtifacts.Find(item => item.BID == thing.Id || item.ID == thing.Id))
                .OfType<ItemArtifactDTO>();
            // New pieces come first, so DistinctBy drops the old piece in the same slot and keeps
            // those in other slots.
            gear[hero] =
            [
                .. pieces
                    .Concat(gear.GetValueOrDefault(hero, []).Select(FindItem))
                    .DistinctBy(piece => piece.Slot)
                    .Select(piece => piece.ID),
            ];
        }

        ItemArtifactDTO FindItem(string id) => game.Config.ItemArtifacts.Find(item => item.ID == id);
    }
}
