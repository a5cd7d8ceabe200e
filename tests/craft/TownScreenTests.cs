/*
 * Checks what the town shows or does by itself: the times of running crafts, the count of unread
 * messages, downloads and automatic popups. The tests advance the game through _pair or Game, and
 * then examine Screen or the state of a service. ReceiveMessages acts as another player on the
 * server, and PopupSource is a popup that no longer wants to open once it was opened. The download
 * tests put a paused transport into AsyncServices.Http, and must put the previous one back before
 * the download can finish.
 */
namespace Korvo.Tests.Craft;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>What the town's screen does without an action of the player.</summary>
public sealed class TownScreenTests : CraftFixture
{
    /// <summary>
    /// With 20 minutes left, the displayed text changes each second, so one frame per second
    /// allocates. With 150 minutes left, it changes only each minute, and no new minute starts
    /// during the measurement, so no frame does.
    /// </summary>
    [Theory]
    [InlineData(20, 1)] // Shown in minutes and seconds.
    [InlineData(150, 0)] // Shown in hours and minutes.
    public void Running_craft_slots_allocate_memory_only_when_their_displayed_time_changes(
        int minutesLeft,
        int allocatingFramesPerSecond
    ) =>
        Late.Run(
            () =>
            {
                // The next minute starts only after the 30 seconds in which this test measures.
                FillSlots(10, "make_plank");
                // ElapsedSeconds counts down here. For 20 minutes, this leaves 20 * 60 + 40 = 1240
                // seconds, so 30 measured seconds fit before the minute changes, with 10 to spare
                // for the wait that comes first.
                Wait(Storage.AllActiveCrafts[0].ElapsedSeconds - minutesLeft * 60 - 40);
                Game.Wait(3);

                // The rest of the town allocates memory too, but not in the same frame of every second.
                long[] fewestBytes =
                [
                    .. Enumerable.Repeat(long.MaxValue, (int)(TimeSpan.FromSeconds(1) / ClientServerPair.FrameTime)),
                ];
                for (int frame = 0; frame < 30 * fewestBytes.Length; frame++)
                {
                    long before = GC.GetAllocatedBytesForCurrentThread();
                    _pair.Step();
                    long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
                    int frameOfSecond = frame % fewestBytes.Length;
                    // Keeps the lowest value for each position within the second. Memory that is
                    // allocated at changing positions disappears from it, but what recurs at the
                    // same position every second remains.
                    fewestBytes[frameOfSecond] = Math.Min(fewestBytes[frameOfSecond], allocated);
                }
                // The cheapest position is the usual cost of a frame, which need not be zero.
                // Positions above it allocate something extra in every second.
                Assert.Equal(allocatingFramesPerSecond, fewestBytes.Count(bytes => bytes > fewestBytes.Min()));
            },
            config => config.CraftRecipes.ForEach(recipe => recipe.ProgressNeed = 50_000)
        );

    [Fact]
    public void The_chat_button_counts_unread_messages_received_on_any_screen() =>
        New.Run(() =>
        {
            Assert.Empty(Screen.FindObjects("unread"));
            ReceiveMessages("Psst!", "Are you there?");
            Game.WaitForIdle().ExpectVisible("unread/2").Tap("Heroes");
            ReceiveMessages("Never mind.");
            // The third message arrived while another screen was open, and must add to the two
            // from before.
            Game.ReturnToTown().ExpectVisible("unread/3");

            // Changes the channel's data directly, without opening the chat. The counter must then
            // vanish instead of showing zero.
            _pair.GetService<ChannelsData>().GetChannel(ChannelTypes.Private).MarkMessagesAsViewed((0, 99));
            Game.WaitForIdle();
            Assert.Empty(Screen.FindObjects("unread"));
        });

    /// <summary>Sends messages to the player in a private channel.</summary>
    void ReceiveMessages(params string[] lines) =>
        _pair.Server.Game.RunRealmTurn(turn =>
        {
            var mira = turn.GetOrCreateBot("Mira");
            var request = new ChatOpenChannelRequestModel
            {
                OtherPlayerId = _pair.GetService<Korvo.Game.Player.Player>().ID,
            };
            // Must come before the messages, as its reply contains the channel's id that they
            // need. A later call of this method opens the channel again with the same bot.
            var channel = mira.ExecuteRequest<ChatOpenChannelResponseModel>(RemoteEventName.chat_private_open, request);
            foreach (string line in lines)
                mira.ExecuteRequest(
                    RemoteEventName.chat,
                    new SendChatMessageData { Channel = channel.ChannelId, Message = line }
                );
        });

    [Fact]
    public void A_download_is_shown_for_as_long_as_it_runs() =>
        New.Drawn.Run(() =>
        {
            var server = AsyncServices.Http;
            // With an empty cache, the content has to be downloaded again.
            ContentSystem.CleanCache(all: true);
            _pair.Step(2);
            Assert.Empty(Screen.FindObjects("download"));

            AsyncServices.Http = new PausedHttpTransport(server);
            _pair
                .GetService<BackgroundDownloadingManager>()
                .Download(["Chapters_2_3"], showNotif: false, completeByNotif: false, null);
            // The number is formatted instead of written out, because its decimal separator
            // depends on the current culture. The paused transport keeps it at zero, so the
            // picture is the same in each run.
            Game.WaitForIdle().ExpectVisible($"download/{0:0.0}%").CheckScreen("Download in the town");
            AsyncServices.Http = server;
            Game.WaitForIdle();
            Assert.Empty(Screen.FindObjects("download"));
        });

    [Fact]
    public void An_abandoned_download_does_not_block_the_next_one() =>
        New.Run(() =>
        {
            Game.Tap("Craft").ReturnToTown(); // Loads this window before the cache is empty.
            var server = AsyncServices.Http;
            ContentSystem.CleanCache(all: true);
            _pair.Step(2);
            AsyncServices.Http = new PausedHttpTransport(server);
            var downloads = _pair.GetService<BackgroundDownloadingManager>();
            string[] content = ["Chapters_2_3"];
            // Gets no data from the paused transport, and is abandoned when the next download
            // starts. Its callback fails the test if it is still called.
            downloads.Download(
                content,
                showNotif: true,
                completeByNotif: true,
                _ => Assert.Fail("The abandoned download still called back.")
            );
            var next = downloads.Download(content, showNotif: false, completeByNotif: false, null);
            Game.WaitForIdle().Tap("Craft");
            Assert.Same(next, downloads.CurrentTask);

            // Only now can the second download finish. CurrentTask becoming null shows that
            // nothing of the first one is left in the way.
            AsyncServices.Http = server;
            Game.WaitForIdle();
            Assert.Null(downloads.CurrentTask);
        });

    [Fact]
    public void Automatic_popups_open_one_by_one_in_order_and_only_in_the_town() =>
        New.Run(() =>
        {
            var opened = new List<int>();
            var popups = _pair.GetService<MainScreenPopupService>();
            Game.Tap("Craft");
            // Added in neither ascending nor descending order, and the lowest is not wanted: only
            // 20 and then 30 may open.
            popups.AddService(new PopupSource(order: 30, isWanted: true, Open));
            popups.AddService(new PopupSource(order: 5, isWanted: false, Open));
            popups.AddService(new PopupSource(order: 20, isWanted: true, Open));
            Game.SendUiMessage("SideMenuWasHidden");
            Assert.Empty(opened);

            Game.GoBack().Wait(1);
            Assert.Equal([20], opened);

            // The reward covers the town, so even an explicit check must not open the popup that
            // still waits.
            Game.ShowReward(RewardsType.Simple);
            popups.CheckAllServices();
            Assert.Equal([20], opened);

            Game.ReturnToTown().Wait(1);
            Assert.Equal([20, 30], opened);

            // Also opens a popup instead of only recording the order, so that the next source has
            // to wait for its turn.
            void Open(int order)
            {
                opened.Add(order);
                _pair.GetService<UIMessenger>().Raise(AddSlotPopupView.OpenMessage);
            }
        });

    sealed class PopupSource(int order, bool isWanted, Action<int> open) : IPopupServiceSource
    {
        public int Order => order;

        public bool IsNeedShowPopup() => isWanted;

        /// <summary>
        /// The wish ends before the popup opens, so a check that happens during the opening cannot
        /// open it again.
        /// </summary>
        public void OpenPopup()
        {
            isWanted = false;
            open(order);
        }
    }
}
