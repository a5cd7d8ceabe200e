/*
 * Checks that a building raised to a certain level brings its lesson, and that the lesson ends
 * once it is learned. The server grants the building before the client starts, and an Apprentice
 * then follows the hints until the quest is gone from QuestData.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Quests;
using Korvo.LocalServer;

/// <summary>What is taught when something new opens, long after the first hour.</summary>
[Collection(nameof(OneClient))]
public sealed class LaterLessonTests
{
    [Theory]
    [InlineData("tutor_rarity", "house_forge", 2)]
    [InlineData("tutor_upstairs", "house_school", 2)]
    [InlineData("tutor_bow", "house_workshop", 2)]
    [InlineData("tutor_leather", "house_workshop", 3)]
    public void It_comes_with_a_building_and_goes_when_it_is_learned(string lesson, string house, int level)
    {
        using var pair = Workshop.Lessons.BeginAt("later", isDrawn: true);
        var server = pair.Server.Game;
        int player = server.Guest(pair.Get<Korvo.Net.LoginData>().DeviceId);
        server.Act(player, turn => turn.Grant(ItemType.BUILD.Of(house, level)));
        var game = new Driver(pair.Play()).Rest();
        var quests = game.Get<QuestData>();
        // A lesson that never began would otherwise count as learned at once, because its quest is
        // null in both cases.
        Assert.NotNull(quests.GetQuest(lesson));
        var apprentice = new Apprentice(game);
        int step = 0;
        // Subscribed before the first step, so the pictures are numbered from 1.
        apprentice.Doing += what => game.Picture($"Later {lesson} {++step} {what}");
        if (lesson == "tutor_leather")
        {
            // Gives the talk time to open. Otherwise, the loop could find no dialogue and end too
            // early.
            game.Wait(TimeSpan.FromSeconds(3));
            while (Sight.Node.StartsWith("Dialog")) apprentice.DoNext();
            var conrad = game.Get<UnitStorage>().GetBattleUnitByTemplateId("hero_5");
            foreach (string piece in new[] { "chr_body_medium_02", "chr_helms_medium_02" })
            {
                // Fails here if the lesson has not brought the piece.
                var item = game.Get<ArtifactsStorage>().GetArtifactsByBaseId<ItemArtifact>(piece, default, true, false)[0];
                game.Get<PlayerController>().EquipItem(item.Uid, item.ItemId, conrad.TemplateId, true, null);
                game.Wait(TimeSpan.FromSeconds(1));
            }
        }
        apprentice.LearnUntil(() => quests.GetQuest(lesson) == null);
        pair.Step(50);
        Walk.CheckLogs(pair);
    }
}
