/*
 * Plays the server's unprompted messages to a signed-in client and checks where their data ends
 * up. Push sends one event and lets the client run long enough to handle it; the tests then read
 * the service, waiting reward or dialog that should have changed. Most messages are covered by one
 * table, while buildings, purchases and mission progress have tests of their own, because they
 * depend on existing data, on an error code or on time.
 */
namespace Korvo.Tests.Net;

using Citizens;
using DailyMissions;
using Korvo.Game.Achievements;
using Korvo.Game.Craft;
using Korvo.Game.InGameEvents;
using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.Game.Skins;
using Korvo.Game.SmallQuests;
using Korvo.GrindBattles;
using Korvo.Protocol;
using Korvo.Social;
using Korvo.UI;

public sealed class MetaPushTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();

    /// <summary>
    /// Asks the model again at each use, so that a test sees the rewards that are waiting at that
    /// moment.
    /// </summary>
    IReadOnlyCollection<RewardData> Rewards => _pair.GetService<RewardModel>().Waiting;

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Each row holds an event name, its JSON record and a function that reads the stored value
    /// back. The function is called only after the push, and must return "x", the marker in the
    /// record. Services that can only answer yes or no are turned into "x" or null. In the row
    /// "in_game_events", the marked event comes second in the message but must be first in the
    /// storage, so the entry before it must not be stored ahead of it. The row "reward" needs an
    /// empty queue, because Single fails if an earlier row has left a reward.
    /// </summary>
    [Fact]
    public void Each_server_message_updates_the_service_that_stores_its_data()
    {
        (string Name, string Record, Func<object> Kept)[] pushes =
        [
            (
                "chat",
                """{"Channel":"general","DataType":0,"Message":"x"}""",
                () => _pair.GetService<ChannelsData>().GetChannel("general").GetLastMessage().Text
            ),
            (
                "achievements",
                """{"Achievements":[{"Id":"x"}]}""",
                () => _pair.GetService<AchievementsStorage>().AchievementItems.Find(item => item.Id == "x").Id
            ),
            (
                "notification_list",
                """{"Notifications":[{"Hierarchy":"town;x"}]}""",
                () =>
                    _pair.GetService<NotificationBadgeController>().IsBadgeContains(default, ["town", "x"]) ? "x" : null
            ),
            (
                "mail_list",
                """[{"Title":{"Title":"x"},"Metadata":{"ExpirationTime":4000000000}}]""",
                () => _pair.GetService<MailStorage>().Mails[0].Title
            ),
            (
                "craft_offer_list",
                """{"CraftOffers":[{"OfferId":"x"}]}""",
                () => _pair.GetService<OfferStorage>().Offers[0].Id
            ),
            (
                "in_game_events",
                """[{"VisualId":"platform"},{"EventId":"x"}]""",
                () => _pair.GetService<InGameEventsStorage>().InGameEvents[0].EventId
            ),
            (
                "in_game_events_custom",
                """{"LegacyBattlePass":[{"EventId":"x"}]}""",
                () => _pair.GetService<InGameEventsStorage>().LegacyBattlePasses[0].EventId
            ),
            ("citizens", """{"Citizens":[{"Id":"x"}]}""", () => _pair.GetService<CitizensStorage>().Citizens[0].Id),
            (
                "daily_quests",
                """{"Quests":[{"QuestId":"x"}]}""",
                () =>
                    ((DailyQuestCategory)_pair.GetService<QuestData>().QuestCategories["DailyQuests"])
                        .DailyQuests[0]
                        .QuestId
            ),
            (
                "daily_mission_quest",
                """{"Id":"x"}""",
                () => _pair.GetService<DailyMissionsController>().CurrentDaily.Id
            ),
            ("small_quest", """{"Id":"x"}""", () => _pair.GetService<SmallQuestsController>().CurrentSmallQuest.Id),
            (
                "grind_battle_progression_list",
                """{"GrindMissionProgressions":[{"TemplateId":"x"}]}""",
                () => _pair.GetService<CampaignStorage>().GetGrindProgress("x").TemplateId
            ),
            (
                "item_skins",
                """{"ItemsToHide":["x"]}""",
                () => _pair.GetService<SkinStorage>().IsHidden("x") ? "x" : null
            ),
            (
                "premium_store",
                """{"SlotOffer":"x"}""",
                () =>
                    _pair.GetService<PersonalStoreReferncesStorage>().TryGetSlotOfferData(out string slot) ? slot : null
            ),
            (
                "reward",
                """{"RewardContainer":{"RewardType":16,"Icon":"x"}}""",
                () => ((GrindProgressUpContainer)Rewards.Single().RewardContainer).Icon
            ),
        ];
        _pair.Step(20); // First, the chat requests the earlier messages.
        foreach (var (name, record, kept) in pushes)
        {
            Push(name, record);
            // The name is on both sides only to show in a failure which row was wrong. If the
            // value is null, the right side ends after the space and the comparison fails.
            Assert.Equal($"{name} x", $"{name} {kept()}");
        }
    }

    [Fact]
    public void Building_efficiency_is_updated_only_for_existing_buildings()
    {
        // The unknown building comes first, so the client has to get past it to reach the forge.
        // An exception or an early return there would leave the forge without its 77.
        Push("player_state_buildings_effectiveness", """{"house_on_the_moon":1,"house_forge":77}""");
        Assert.Equal(77, _pair.GetService<PlayerHouses>().GetHouseByType("house_forge").Efficiency);
    }

    [Theory]
    [InlineData("purchase_complete", "ok")]
    [InlineData("purchase_complete_xsolla", "ok")]
    [InlineData("purchase_complete", "error_no_money")]
    public void A_purchase_shows_its_reward_or_its_error(string name, string error)
    {
        // With two dollar signs, only double braces insert a value, and single ones remain part of
        // the JSON.
        Push(name, $$"""{"RewardContainer":{},"Error":"{{error}}"}""");
        bool isSuccess = error == "ok";
        // Success and failure exclude each other: "ok" leaves one reward waiting and opens no
        // dialog, while an error opens a dialog and leaves no reward.
        Assert.Equal(isSuccess ? 1 : 0, Rewards.Count);
        Assert.Equal(!isSuccess, DialogWindow.IsAnyShowed);
    }

    /// <summary>The delay prevents that the announcement covers the end of the battle.</summary>
    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 4)]
    public void A_new_progress_step_is_announced_once_after_a_delay(bool isAutoBattle, int seconds)
    {
        // The steps need 1 and 3 wins. The counts 1, 2, 3 and 3 that follow therefore meet the
        // first step at once, then none, then the second step, and finally repeat a number that
        // was already announced.
        _pair.GetService<DynamicConfig>().GrindBattleProgressions["mine"] =
        [
            new() { Requirements = 1, Description = "reached before" },
            new()
            {
                Requirements = 3,
                Description = "new step",
                BigIcon = "pick",
            },
        ];
        // The type of the last battle selects the delay, two seconds after an automatic battle and
        // four after any other, so it has to be set before the wins arrive.
        _pair.GetService<GrindBattlesStorage>().SetLastBattleType(isAutoBattle);
        int updates = 0;
        _pair.GetService<UIMessenger>().Subscribe("UpdateMissionScreen", _ => updates++);

        PushWins(1); // The first update is no new win, but tells how many there are.
        PushWins(2);
        PushWins(3);
        // The server may repeat a number. That refreshes the screen again, but must not announce
        // the step a second time.
        PushWins(3);

        // The two waits end half a second before and after the delay: after 1.5 and 2.5 seconds
        // for an automatic battle, otherwise after 3.5 and 4.5.
        _pair.Wait(seconds - 0.5);
        Assert.Equal(4, updates); // The screen itself is updated at once.
        Assert.Empty(Rewards);

        _pair.Wait(1);
        // Exactly one reward shows two things: the step that was already reached at the first
        // update is not announced, and neither is the repeated third win.
        var reward = Assert.Single(Rewards);
        Assert.Equal("new step", reward.RewardMessage);
        Assert.Equal("pick", ((GrindProgressUpContainer)reward.RewardContainer).Icon);
        Assert.False(reward.IsNeedCreateFlyItems); // The player gets no items that could fly to their counters.

        void PushWins(int count) =>
            Push(
                "grind_battle_statistic_list",
                $$"""{"BattleStatistic":[{"TemplateId":"mine","WinCount":{{count}}}]}"""
            );
    }

    void Push(string name, string record)
    {
        // The record is inserted as it is, so it must be valid JSON. The steps afterwards give the
        // client time to receive, parse and apply the message, so callers can check the result at
        // once.
        _pair.Server.Connections[0].Send($"""42["{name}",{record}]""");
        _pair.Step(4);
    }
}
