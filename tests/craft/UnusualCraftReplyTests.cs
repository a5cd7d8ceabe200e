/*
 * Replaces single request handlers of a server in the same process, and checks how the client
 * copes with refused, ignored or incomplete replies. RunWithHandlers starts such a server with a
 * saved game, stores the pair in _pair and only then runs the test's action. RefusingHandlers
 * throws a Refusal for each of its requests, while EmptyResultHandlers replies successfully but
 * leaves out rewards or reports zero for some missions. After stepping the pair, the tests examine
 * callbacks, the log and the screen.
 */
namespace Korvo.Tests.Craft;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Replies that the local server sends never, or only by chance, while a sword is being crafted.</summary>
public sealed class UnusualCraftReplyTests : CraftFixture
{
    [Theory]
    [InlineData(false), InlineData(true)]
    public void An_error_in_a_generic_reply_is_shown_and_unblocks_the_craft(bool isHurried) =>
        RunWithHandlers(
            typeof(RefusingHandlers),
            () =>
            {
                var results = new List<List<InventoryItemDto>>();
                if (isHurried)
                    Controller.SpeedUpItem(OnlySlot.CraftUid, (rewards, _, _, _) => results.Add(rewards), false);
                else
                    Controller.TakeItem(OnlySlot.CraftUid, false, (rewards, _, _, _) => results.Add(rewards), false);
                _pair.Step(40);
                // A refused request must still call back, exactly once and with null as its
                // rewards, or its caller would never learn that it ended.
                Assert.Null(Assert.Single(results));
                Assert.False(Controller.IsRequestsInProcess(OnlySlot.CraftUid));
                Assert.Contains("error_craft_not_found".Translate(), Screen.Texts);
            }
        );

    [Fact]
    public void Speeding_up_without_a_result_is_still_logged_and_completes() =>
        RunWithHandlers(
            typeof(EmptyResultHandlers),
            () =>
            {
                // Read before the request, because a completed craft may no longer be in the slot
                // afterwards.
                var uid = OnlySlot.CraftUid;
                var results = new List<List<InventoryItemDto>>();
                Controller.SpeedUpItem(uid, (rewards, _, _, _) => results.Add(rewards), false);
                _pair.Step(5);
                // An empty list, unlike the null after an error: the request succeeded but gave
                // nothing.
                Assert.Empty(Assert.Single(results));
                Assert.False(Controller.IsRequestsInProcess(uid));
                // The reply names no item, so the recipe in this line must come from what the
                // client knew before.
                Assert.Contains("make_sword_1", Assert.Single(_pair.Log, line => line.Contains(" boost_craft|")));
            }
        );

    /// <summary>
    /// The handler returns 1 for grind_hide_1 and 0 for grind_wood_1, so only the first is shown.
    /// It also returns 1 for "unknown", which still must not show a notification.
    /// </summary>
    [Theory]
    [InlineData("grind_hide_1", true), InlineData("grind_wood_1", false), InlineData("unknown", false)]
    public void Only_doubled_expeditions_show_a_notification(string mission, bool isShown) =>
        RunWithHandlers(
            typeof(EmptyResultHandlers),
            () =>
            {
                Controller.StartMultipleGrind(new() { [mission] = 1 });
                _pair.Step(40);
                Assert.Equal(
                    isShown,
                    Screen.Texts.Contains("side_notifications.investment_effect_applied".Translate())
                );
            }
        );

    [Fact]
    public void An_ignored_rune_insertion_can_be_retried_but_a_double_tap_sends_one() =>
        RunWithHandlers(
            typeof(RefusingHandlers),
            () =>
            {
                // This request is ignored, and the double tap sends one more.
                Game.OpenItemCard(Game.GiveImprovedItem("wpn_sword_warrior_02")).Tap("rune").Tap("insert");
                // Other views lack this component, and the condition skips them.
                var popup = View.All.Select(view => view.GetComponent<RuneInsertPopupView>()).First(view => view);
                popup.InsertRune();
                // Called before the game takes another step, so the request from the line above is
                // still unanswered.
                popup.InsertRune();
                Game.WaitForIdle();
                Assert.Equal("RuneChangePopupNode", Screen.CurrentNode);
                // One line is from the ignored tap and one from the double tap. Three would mean
                // that the double tap sent two requests, and one that the retry was blocked.
                Assert.Equal(2, _pair.Log.Count(line => line.Contains("Send rune_insert")));
            },
            "late"
        );

    /// <summary>
    /// The pair exists only during this call and is disposed even if the test fails, so the action
    /// must do all of its checks itself.
    /// </summary>
    void RunWithHandlers(Type handlers, Action test, string savedGame = "middle")
    {
        var server = new InProcessServer(content: BuiltContent.Game, rules: new(handlers));
        using var pair = SavedGame.Get(savedGame).Load(new ClientServerPair(server)).StartGame();
        _pair = pair;
        test();
    }

    static class RefusingHandlers
    {
        /// <summary>
        /// One handler can refuse both requests, as both carry the same model. It returns nothing
        /// because it always throws.
        /// </summary>
        [Request(RemoteEventName.craft_collect), Request(RemoteEventName.craft_speed_up)]
        static RemoteModel Refuse(Turn turn, TakeCraftRequestDto request) => throw new Refusal("error_craft_not_found");

        [Request(RemoteEventName.rune_insert)]
        static void Ignore(Turn turn, InsertRuneModel request) => throw new Refusal("ignore");
    }

    static class EmptyResultHandlers
    {
        /// <summary>
        /// Sets the craft's uid and the building's values but no rewards, so the client itself has
        /// to produce the empty list that the test expects.
        /// </summary>
        [Request(RemoteEventName.craft_speed_up)]
        static CraftCollectResultModel GiveNothing(Turn turn, TakeCraftRequestDto request) =>
            new()
            {
                Uid = request.Uid,
                BuildingMaster = turn.Account.FindMaster("house_forge"),
                BuildingEfficiency = 600,
            };

        /// <summary>
        /// Keeps the requested count for each mission, except that those with "wood" in their name
        /// get 0.
        /// </summary>
        [Request(RemoteEventName.run_multiple_grind)]
        static MultipleGrindResponseModel DoubleAllButWood(Turn turn, MultipleGrindRequestModel request) =>
            new()
            {
                MissionIds = request.Missions.ToDictionary(
                    order => order.Key,
                    order => order.Key.Contains("wood") ? 0 : order.Value
                ),
            };
    }
}
