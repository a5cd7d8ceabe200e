/*
 * Plays a game client against a local server to test lessons and announcements that open after the
 * first hour. A test sets the saved game to a stage of the tutorial, changes the account in a
 * server turn, and then checks the client's QuestData and the texts on the screen. An open lesson
 * or announcement is a quest that GetQuest finds, and a null means that it is over or has not
 * begun. Rules about items are tested by sending requests and comparing the error in the reply.
 * The class holds no state between tests, because each one creates and disposes its own pair.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Quests;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tutorial;

/// <summary>Lessons about new features, long after the first hour.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LateTutorialTests
{
    const string Gwyneth = "hero_1";
    const string Conrad = "hero_5";
    /// <summary>
    /// Find compares this with the start of a template ID, so a longer ID that begins with it
    /// matches too.
    /// </summary>
    const string Bow = "wpn_bow_archer_02";

    /// <summary>Conrad's coat, for the lesson after Gwyneth's. Other heroes can wear it too.</summary>
    const string Coat = "chr_body_medium_02";
    /// <summary>
    /// The error in the reply when a request would take away an item that an open lesson still
    /// needs. A request that succeeds has "ok" there instead.
    /// </summary>
    const string KeptForLesson = "error_kept_for_lesson";

    /// <summary>
    /// The level is the one at which the building brings the lesson.
    /// </summary>
    [Theory]
    [InlineData("tutor_rarity", "house_forge", 2)]
    [InlineData("tutor_upstairs", "house_school", 2)]
    [InlineData("tutor_bow", "house_workshop", 2)]
    public void A_late_lesson_starts_with_its_building_and_ends_when_completed(string lesson, string house, int level)
    {
        using var pair = StartWithBuilding(house, level, isDrawn: true); // For the pictures in the album.
        var game = new Driver(pair).WaitForIdle();
        var quests = game.GetService<QuestData>();
        // Without this check, a lesson that never began would pass, because the condition below is
        // already true when the quest is null.
        Assert.NotNull(quests.GetQuest(lesson));

        new TutorialPlayer(game, album: "Later " + lesson).FollowUntil(() => quests.GetQuest(lesson) == null);
        // Errors can be logged shortly after the lesson has ended, so the game runs on for a few
        // steps before the log is checked.
        pair.Step(50);
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    /// <summary>The talk opens unasked, so the player may already be tapping on something else.</summary>
    [Theory]
    [InlineData("house_forge", "dialog_city_1_13_1")]
    [InlineData("house_school", "dialog_city_1_12_1")]
    public void A_tap_meant_for_the_town_does_not_skip_the_first_line_of_a_talk(string house, string firstLine)
    {
        using var pair = StartWithBuilding(house, 2);
        var game = new Driver(pair);
        string line = firstLine.Translate();
        game.WaitUntil(() => Screen.Texts.Contains(line), "the first line");

        // The first tap comes 0.8 seconds after the line was seen and must change nothing. The
        // second comes after another 0.1 + 1 seconds, at about 1.9, and must end the line. The
        // delay that protects the line must therefore lie between these two times.
        game.Wait(0.8).TapWithoutWaiting("640,360").Wait(0.1).ExpectVisible(line);
        game.Wait(1).TapWithoutWaiting("640,360").Wait(0.1);
        Assert.DoesNotContain(line, Screen.Texts);
    }

    /// <summary>This lesson does not show how to equip something, because the player already knows that.</summary>
    [Fact]
    public void The_lesson_about_leather_ends_when_Conrad_wears_his_new_gear()
    {
        const string Lesson = "tutor_leather";
        // Level 3 brings the lesson about the bow as well as this one.
        using var pair = StartWithBuilding("house_workshop", 3, isDrawn: true); // For the pictures in the album.
        var game = new Driver(pair).WaitForIdle();
        var quests = game.GetService<QuestData>();
        Assert.NotNull(quests.GetQuest(Lesson));

        // The lesson about Gwyneth's bow comes first, and then Conrad speaks.
        var tutorialPlayer = new TutorialPlayer(game, album: "Later " + Lesson);
        tutorialPlayer.FollowUntil(() => quests.GetQuest("tutor_bow") == null);
        game.ReturnToTown().WaitUntil(() => Screen.CurrentNode.StartsWith("Dialog"), "Conrad's words");
        // The end of the talk alone must not complete the lesson, which the next check confirms.
        // Only the gear does.
        tutorialPlayer.FollowUntil(() => !Screen.CurrentNode.StartsWith("Dialog"));
        Assert.NotNull(quests.GetQuest(Lesson));

        // The lesson gives no hints for this, so the test equips both pieces itself. After that,
        // the tutorial player only has to wait for the quest to disappear.
        EquipConrad(game, Coat);
        EquipConrad(game, "chr_helms_medium_02");
        tutorialPlayer.FollowUntil(() => quests.GetQuest(Lesson) == null);
        pair.Step(50);
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    /// <summary>
    /// Finds the item's ID in the server's account and looks up the same ID in the client's
    /// storage, so the client must already have received the item.
    /// </summary>
    static void EquipConrad(Driver game, string gear)
    {
        var item = game.GetService<ArtifactsStorage>().GetArtifactByUID(Find(game.Pair, gear));
        game.GetService<PlayerController>()
            .EquipItem(item.Uid, item.ItemId, Conrad, isPlayerUnit: true, completeCallback: null);
        // No callback reports the end of the request, so a fixed second gives it time to finish
        // before the next piece.
        game.Wait(1);
    }

    /// <summary>However late the player follows the lesson, he must still have a bow for Gwyneth.</summary>
    [Fact]
    public void Gwyneths_bow_cannot_be_sold_or_given_away_before_she_equips_it()
    {
        using var pair = StartWithBuilding("house_workshop", 3);
        // The refused requests must also leave the bow where it is, because each following call
        // looks it up in the inventory again. Equipping Gwyneth comes last, since that is what the
        // lesson waits for.
        Assert.Equal(KeptForLesson, Sell(pair, Bow));
        Assert.Equal(KeptForLesson, SellToCitizen(pair, Bow));
        Assert.Equal(KeptForLesson, EquipHero(pair, Bow, Conrad));
        Assert.Equal("ok", EquipHero(pair, Bow, Gwyneth));
    }

    /// <summary>
    /// The lesson reserves one bow, whichever it is, and not a particular item.
    /// </summary>
    [Fact]
    public void Of_three_bows_two_can_be_sold_before_Gwyneth_has_one()
    {
        using var pair = StartWithBuilding("house_workshop", 3); // Its lesson brings the first bow.
        // Two more bows join the one from the lesson, which makes three.
        pair.RunTurn(turn => turn.Grant(ItemType.BASE_ITEM.Of(Bow), ItemType.BASE_ITEM.Of(Bow)));
        string[] bows = pair.RunTurn(turn =>
            turn.Account.Inventory.Where(item => item.TemplateId.StartsWith(Bow)).Select(item => item.Id).ToArray()
        );
        Assert.Equal(3, bows.Length);

        // Selling the last and then the first leaves the middle one. A rule that protected only
        // the first or only the last bow in the inventory would fail here.
        Assert.Equal("ok", SellItem(pair, bows[2]));
        Assert.Equal("ok", SellItem(pair, bows[0]));
        Assert.Equal(KeptForLesson, SellItem(pair, bows[1]));
        Assert.Equal("ok", EquipHero(pair, Bow, Gwyneth));
    }

    [Fact]
    public void Conrads_coat_cannot_be_sold_before_his_lesson_but_another_hero_can_wear_it()
    {
        // Unlike the bow, which even Conrad may not take, the coat may go to another hero. Only
        // its sale is refused.
        using var pair = StartWithBuilding("house_workshop", 3); // Its lesson brings the coat.
        Assert.Equal(KeptForLesson, Sell(pair, Coat));
        Assert.Equal("ok", EquipHero(pair, Coat, "hero_3"));
    }

    /// <summary>In an old saved game, the player may have sold Gwyneth's bow.</summary>
    [Fact]
    public void Without_its_item_a_lesson_locks_nothing_and_a_restart_replaces_the_item()
    {
        using var pair = StartWithBuilding("house_workshop", 3);
        string bow = Find(pair, Bow);
        pair.RunTurn(turn =>
        {
            // The item is taken straight out of the list while the client is already running, so
            // the turn must also refresh the player data. Otherwise, the client would still show
            // the bow.
            turn.Account.Inventory.RemoveAll(item => item.Id == bow);
            turn.Refresh(RemoteEventName.player);
        });

        // Usually, the lesson locks all slots except the one for the bow.
        var game = new Driver(pair).WaitForIdle();
        var tutorialPlayer = new TutorialPlayer(game);
        // The log tells when the lesson has reached the step that locks the slots. An earlier
        // check would find no locks simply because the lesson had not come that far.
        tutorialPlayer.FollowUntil(() => pair.Log.Any(line => line.Contains("EquipBowToGwyneth enter")));
        pair.Step(10); // By now, it would have locked them.
        Assert.DoesNotContain(GetSlots(), slot => slot.IsTutorialLock);

        // Now there is a bow again, and the lesson works as usual.
        pair.RestartClient().StartGame();
        // The locks must appear this time. This shows that the check above looked at the right
        // slots, and that the restart has brought a bow.
        tutorialPlayer.FollowUntil(() => GetSlots().Any(slot => slot.IsTutorialLock));
        tutorialPlayer.FollowUntil(() => game.GetService<QuestData>().GetQuest("tutor_bow") == null);
        pair.Step(50);
        // Completing the lesson must also release the slots that it had locked.
        Assert.DoesNotContain(GetSlots(), slot => slot.IsTutorialLock);
        PlaySession.ThrowOnLoggedErrors(pair);

        // Asks for the storage again on each call, so that the slots after the restart are not
        // read from an object that belonged to the client before it.
        IEnumerable<ArtifactSlotData> GetSlots() =>
            game.GetService<UnitStorage>().BattleUnits.SelectMany(hero => hero.Slots);
    }

    /// <summary>Each announcement must appear alone over the town, one at a time, and only if it is news.</summary>
    [Trait("Takes", "long")]
    [Fact]
    public void Every_new_feature_is_announced_by_a_citizen()
    {
        using var pair = TutorialLessons.StartAtLesson("later", isDrawn: true);
        var server = pair.Server.Game;
        int player = pair.GuestId;
        // FindAll returns a new list, so the loop can remove words from it without changing the
        // game's tables.
        var words = BuiltContent.Game.Tables.Quests.Story.FindAll(quest => quest.Id.StartsWith("word_"));
        var game = new Driver(pair.StartGame()).WaitForIdle();
        var quests = game.GetService<QuestData>();
        var tutorialPlayer = new TutorialPlayer(game);
        while (words.Count > 0)
        {
            // Meeting the needs of one word can open others as well. Those that are already open
            // are taken first, and new needs are met only when none is. Each round removes one
            // word, so the loop ends.
            var open = words.Find(word => quests.GetQuest(word.Id) != null);
            var word = open ?? words[0];
            words.Remove(word);
            if (open == null)
                server.RunTurn(player, turn => word.Needs.ForEach(need => Open(turn, need)));
            game.WaitForIdle();
            Assert.NotNull(quests.GetQuest(word.Id));
            // Rewards that came with it are collected first, and another lesson may have waited longer.
            for (int tries = 0; !Screen.Texts.Contains((word.Id + ".say").Translate()); tries++)
            {
                Assert.True(tries < 50, $"The line of {word.Id} did not appear:  {Screen.Describe()}");
                if (!Screen.CurrentNode.StartsWith("Dialog"))
                    game.ReturnToTown().Wait(5);
                else if (!tutorialPlayer.DoNextStep())
                    game.Wait(0.5); // The window is still opening.
            }
            // Cuts off the prefix, so "word_mine" gives a picture named "Word mine".
            game.CheckScreen("Word " + word.Id[5..]);
            tutorialPlayer.FollowUntil(() => quests.GetQuest(word.Id) == null);
            pair.Step(50);
            // Some announcements end on another screen. It gets a picture too, and the game must
            // then go back to the town for the next word.
            if (Screen.CurrentNode != Driver.TownNode)
                game.CheckScreen($"Word {word.Id[5..]} shown").ReturnToTown();
        }
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    [Fact]
    public void Buildings_from_the_first_hour_are_not_announced_after_it_but_what_they_unlock_is()
    {
        const string LastLesson = "tutor_quests";
        using var pair = TutorialLessons.StartAtLesson(LastLesson);
        // All of this is built before the client starts, while the last lesson of the first hour
        // is still open.
        Build("house_barracks", 1);
        Build("house_townhall", 2);
        Build("house_mine", 2);
        Build("house_forge", 2);

        var game = new Driver(pair.StartGame());
        var quests = game.GetService<QuestData>();
        // The announcements are checked only after this lesson has ended, because its end decides
        // what still counts as news.
        new TutorialPlayer(game).FollowUntil(() => quests.GetQuest(LastLesson) == null);
        game.WaitForIdle();

        Assert.Null(quests.GetQuest("word_barracks"));
        Assert.Null(quests.GetQuest("word_townhall"));
        Assert.NotNull(quests.GetQuest("word_mine")); // The mine has unlocked a recipe,
        Assert.NotNull(quests.GetQuest("tutor_rarity")); // the forge a lesson,
        Assert.NotNull(quests.GetQuest("word_tower")); // and the player's victories the tower.

        void Build(string house, int level) =>
            pair.Server.Game.RunTurn(pair.GuestId, turn => turn.Grant(ItemType.BUILD.Of(house, level)));
    }

    [Fact]
    public void A_new_building_is_celebrated_even_over_another_screen()
    {
        using var pair = TutorialLessons.StartAtLesson("later", isDrawn: true);
        var game = new Driver(pair.StartGame()).WaitForIdle();
        game.Tap("Storage").WaitForIdle();
        // The storage is open when the building arrives. The celebration may cover it, but the
        // guard speaks only after the return to the town.
        pair.Server.Game.RunTurn(pair.GuestId, turn => turn.Grant(ItemType.BUILD.Of("house_barracks", 1)));
        game.WaitForIdle().ExpectVisible("New building!").CheckScreen("New building over the storage");
        game.ReturnToTown().WaitUntil(() => Screen.Texts.Contains("word_barracks.say".Translate()), "the guard's line");
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    [Fact]
    public void An_announcement_does_not_appear_over_a_screen_just_opened()
    {
        using var pair = TutorialLessons.StartAtLesson("later");
        var game = UnlockMayorsAnnouncement(pair);
        // This stops in the short gap after the quiet moment was given and before the line is
        // shown, so that the tap below falls into it.
        game.ReturnToTown().WaitUntil(() => game.GetService<QuietMoments>().IsGiven, "a quiet moment");
        Assert.DoesNotContain(MayorsLine, Screen.Texts); // It follows half a second later.

        game.TapWithoutWaiting("Quests");
        // Watches for 50 × 0.1 = 5 seconds, ten times the delay of the line, and looks after each
        // wait so that a line shown only briefly is noticed too.
        for (int i = 0; i < 50; i++)
        {
            game.Wait(seconds: 0.1);
            Assert.DoesNotContain(MayorsLine, Screen.Texts);
        }
        Assert.Equal("QuestScreenNode", Screen.CurrentNode);

        game.ReturnToTown().WaitUntil(() => Screen.Texts.Contains(MayorsLine), "the mayor's line");
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    /// <summary>
    /// The quest's ID with ".say" is the key of the spoken line. It is translated on each read, not
    /// once when the class is loaded.
    /// </summary>
    static string MayorsLine => "word_townhall.say".Translate();

    /// <summary>The larger town hall is ready while the player looks at the storage.</summary>
    static Driver UnlockMayorsAnnouncement(ClientServerPair pair)
    {
        var game = new Driver(pair.StartGame()).WaitForIdle();
        game.Tap("Storage").WaitForIdle();
        // The grant comes while the storage is open, so the mayor does not speak until the caller
        // returns to the town. The caller can thus watch the moment when he begins.
        pair.Server.Game.RunTurn(pair.GuestId, turn => turn.Grant(ItemType.BUILD.Of("house_townhall", 2)));
        return game;
    }

    [Theory]
    [InlineData(0.5, false)] // Too short to read it.
    [InlineData(2, true)]
    public void Buttons_outside_an_announcement_work_as_usual_and_end_it_if_it_was_read(
        double secondsToRead,
        bool hasEnded
    )
    {
        using var pair = TutorialLessons.StartAtLesson("later");
        var game = UnlockMayorsAnnouncement(pair);
        game.ReturnToTown().WaitUntil(() => Screen.Texts.Contains(MayorsLine), "the mayor's line");

        // Both buttons lie outside the announcement and must react to the first tap. After half a
        // second of reading, the quest is still there on return from the shop. After two seconds,
        // it is gone.
        game.Wait(secondsToRead).Tap("more").Wait(1).Tap("To the shop").Wait(1);
        Assert.Equal("ShopScreenNode", Screen.CurrentNode);
        game.GoBack();
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        Assert.Equal(hasEnded, IsMayorsAnnouncementOver());

        // The end of any other dialogue is enough, too.
        ReadSquiresAnnouncement(game);
        Assert.True(IsMayorsAnnouncementOver());
        PlaySession.ThrowOnLoggedErrors(pair);

        bool IsMayorsAnnouncementOver() => game.GetService<QuestData>().GetQuest("word_townhall") == null;
    }

    /// <summary>It follows one minute after the last announcement.</summary>
    static void ReadSquiresAnnouncement(Driver game)
    {
        // Waits 65 seconds in all, five more than the minute between announcements, so the line
        // has time to appear. No other dialogue may be open then.
        game.Wait(60).Wait(5).ExpectVisible("word_tower.say".Translate());
        game.TapWithoutWaiting("prompt").Wait(1);
        Assert.Null(game.GetService<QuestData>().GetQuest("word_tower"));
    }

    [Fact]
    public void An_unread_announcement_is_repeated_after_the_next_one()
    {
        using var pair = TutorialLessons.StartAtLesson("later");
        var game = UnlockMayorsAnnouncement(pair);
        game.ReturnToTown().WaitUntil(() => Screen.Texts.Contains(MayorsLine), "the mayor's line");
        const double TooShortToRead = 0.5;
        game.Wait(TooShortToRead).Tap("Quests").Wait(1).GoBack();

        // The squire speaks first, because he has been waiting.
        ReadSquiresAnnouncement(game);
        game.WaitUntil(() => Screen.Texts.Contains(MayorsLine), "the mayor's second try");
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    /// <summary>Starts the game after the first hour, with a building that has reached this level meanwhile.</summary>
    static ClientServerPair StartWithBuilding(string house, int level, bool isDrawn = false)
    {
        // The building is granted before the client starts, so it is there from the first moment.
        // The game is already running on return, so callers create a driver without starting it
        // again. They must also dispose the pair.
        var pair = TutorialLessons.StartAtLesson("later", isDrawn);
        pair.Server.Game.RunTurn(pair.GuestId, turn => turn.Grant(ItemType.BUILD.Of(house, level)));
        pair.StartGame();
        return pair;
    }

    /// <summary>
    /// Takes the first match in the order of the inventory, so the caller must make sure that there
    /// is one. With several of a kind, SellItem with a chosen ID is the way to pick.
    /// </summary>
    static string Find(ClientServerPair pair, string gear) =>
        pair.RunTurn(turn => turn.Account.Inventory.Find(item => item.TemplateId.StartsWith(gear)).Id);

    static string Sell(ClientServerPair pair, string gear) => SellItem(pair, Find(pair, gear));

    /// <summary>
    /// Sends the request directly instead of tapping through the windows, so the result is the
    /// server's own answer.
    /// </summary>
    static string SellItem(ClientServerPair pair, string id) =>
        pair.SendRequest(RemoteEventName.item_sell, new SimpleStringDto { Data = id }).Error;

    static string SellToCitizen(ClientServerPair pair, string gear)
    {
        string request = pair.RunTurn(turn =>
        {
            // With the other trades gone, the new buyer is the first in the list, and his request
            // can be read at index 0.
            turn.Account.Trades.Open.Clear();
            turn.AddTutorialBuyer(
                new()
                {
                    Citizen = "citizen_hunter",
                    Building = "house_forge",
                    Thing = gear,
                    Price = 60,
                }
            );
            return turn.Account.Trades.Open[0].Uid;
        });
        return pair.SendRequest(
            RemoteEventName.city_request_complete,
            new ItemRequestUseModel { RequestId = request }
        ).Error;
    }

    static string EquipHero(ClientServerPair pair, string gear, string hero) =>
        pair.SendRequest(
            RemoteEventName.equip_artifact,
            new ModeHeroArtifactData
            {
                UnitId = hero,
                UnitType = "unit",
                ArtifactId = Find(pair, gear),
            }
        ).Error;

    /// <summary>
    /// Fulfils one condition of an announcement, in the way that its type requires. A need that is
    /// already met is skipped, so nothing is granted twice.
    /// </summary>
    static void Open(Turn turn, ShortItemDto need)
    {
        if (turn.Account.MeetsAll([need]))
            return;
        switch (need.Type)
        {
            // If the configuration has no mission with this ID, the pattern does not match, and
            // the need is granted like any other by the default case.
            case ItemType.MISSION when turn.Config.GetMission(need.Id) is { } mission:
                turn.GrantMissionVictory(mission, turn.Account.GetStrongestHeroes(mission));
                break;
            case ItemType.PLAYER:
                // A level is reached through experience. The table begins with level 2, so a need
                // of level 5 reads entry 3. Level 1 would give a negative index, so it must have
                // been met above.
                turn.Grant(ItemType.EXP.Of("exp", turn.Content.Tables.PlayerLevels[(int)need.Value - 2]));
                break;
            default:
                turn.Grant(need);
                break;
        }
        // The grant alone is not enough for a technology: the event that it was learned is
        // published too, with its level.
        if (need.Type == ItemType.TECH)
            turn.Publish(new TechnologyLearned(need.Id, (int)need.Value));
    }
}
