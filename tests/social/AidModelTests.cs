/*
 * Checks the client side of clan aid at two levels. The model tests feed DTOs or faked server
 * replies straight into AidRequestsConroller and compare its list, counters, badge and selectable
 * items. The session tests drive the game's windows by taps, and use turns on the server to
 * prepare the account, its clan and open requests. Changes made in a turn reach the client through
 * a refresh, while changes made on the controller stay in the client, so a test must pick the side
 * from which its data should come. Windows that give aid find their request in a UI cache, which
 * has to be filled before they open.
 */
namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;
using static Korvo.Remote.RemoteEventName;

/// <summary>How the client's models represent aid in a clan, and how a player requests and gives it.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class AidModelTests : SignedInFixture
{
    /// <summary>
    /// Looked up again on each use. The tests rely on getting the same instance every time, because
    /// they update it in one statement and read it in the next; a separate controller has to be
    /// made with Create.
    /// </summary>
    AidRequestsConroller Aid => _pair.GetService<AidRequestsConroller>();
    int OwnId => _pair.GetService<Player>().ID;

    /// <summary>
    /// The owner is expressed through PlayerId alone: the signed-in player's ID, or 77 for somebody
    /// else. All requests are for wood, so the cases differ just in id, owner and counts.
    /// </summary>
    AidRequestDto CreateRequest(string id, bool isOwn, int wanted, int received, int collected = 0) =>
        new()
        {
            Id = id,
            PlayerId = isOwn ? OwnId : 77,
            Nickname = "Ann",
            RequestedItem = ItemType.COIN.Of("wood", wanted),
            ReceivedCount = received,
            CollectedCount = collected,
        };

    /// <summary>
    /// Keeps the order of the list, so a comparison with this string checks the order as well as
    /// the contents.
    /// </summary>
    string Ids => string.Join(' ', Aid.AidRequests.Select(request => request.Id));
    bool HasBadge => _pair.GetService<AidRequestNotificationSource>().IsHaveNotifications;

    [Fact]
    public void Aid_requests_are_listed_until_they_are_complete()
    {
        Assert.Equal(0, Aid.PlayerRequestsCount);
        // With no requests at all, one element is still there: the player's own, which holds the
        // button for a new request.
        Assert.Single(Aid.RequestsScrollElements);
        // Somebody else's request is finished once everything is received, so "full" (5 of 5) is
        // dropped. An own request is finished only when everything is collected: "a" stays with 3
        // of 5 collected, and "done" goes with 5 of 5.
        Aid.UpdateData(
            new AidRequestsDto
            {
                CurrentCreditsCount = 9,
                MaxCreditsCount = 10,
                Requests =
                [
                    CreateRequest("a", isOwn: true, wanted: 5, received: 5, collected: 3),
                    CreateRequest("b", isOwn: false, wanted: 5, received: 2),
                    CreateRequest("full", isOwn: false, wanted: 5, received: 5),
                    CreateRequest("done", isOwn: true, wanted: 5, received: 5, collected: 5),
                    CreateRequest("c", isOwn: false, wanted: 3, received: 1),
                ],
            }
        );
        Assert.Equal("a b c", Ids);
        // The badge comes from "a", which has 5 - 3 = 2 pieces to collect. Open requests of others
        // do not light it: further down it is off although "c" is still listed.
        Assert.True(HasBadge);
        Assert.Equal(4, Aid.RequestsScrollElements.Count); // The player's own requests, a caption, b and c.
        // Both numbers leave out the 3 pieces that are already collected, so each is 2.
        Assert.Equal([5L - 3, 5 - 3], Aid.AidRequests[0].MineRequestCountData);

        // Counting starts after the first list, so the two single updates below must account for
        // both events. The credits change in between without raising one.
        int updates = 0;
        Aid.OnRequestsDataUpdated += () => updates++;
        Aid.UpdateCredits(new() { CurrentCreditsCount = 4, MaxCreditsCount = 8 });
        Assert.Equal(4, Aid.CreditsCount);
        Assert.Equal(0, updates);

        // Both requests disappear, although they are next to each other in the list.
        Aid.UpdateDataWithNotification(CreateRequest("b", isOwn: false, wanted: 5, received: 5));
        Aid.UpdateDataWithNotification(CreateRequest("a", isOwn: true, wanted: 5, received: 5, collected: 5));
        Assert.Equal("c", Ids);
        Assert.False(HasBadge);
        Assert.Equal(2, updates);
    }

    [Fact]
    public void The_button_for_a_new_request_is_disabled_at_the_limit()
    {
        // Fills the list to one below the limit. The expected ids end at 7, so the eighth request,
        // added below, is the one that disables the button.
        Aid.UpdateData(
            new AidRequestsDto
            {
                Requests = [.. Enumerable.Range(1, AidRules.MaxRequests - 1).Select(CreateOwnRequest)],
            }
        );
        Assert.Equal("1 2 3 4 5 6 7", Ids);
        Assert.True(IsButtonEnabled());

        Aid.UpdateDataWithNotification(CreateOwnRequest(AidRules.MaxRequests));
        Assert.False(IsButtonEnabled());

        // UpdateData replaces the whole list, so an empty DTO removes all the requests, whereas
        // UpdateDataWithNotification adds or changes a single one.
        Aid.UpdateData(new AidRequestsDto());
        Assert.Equal("", Ids);
        Assert.True(IsButtonEnabled());

        AidRequestDto CreateOwnRequest(int id) => CreateRequest($"{id}", isOwn: true, wanted: 1, received: 0);

        // Relies on the player's own element being the first. The cast throws if another kind of
        // element takes that place.
        bool IsButtonEnabled() =>
            ((PlayerAidRequestScrollElemet)Aid.RequestsScrollElements[0]).IsCreateRequestButtonEnabled;
    }

    [Fact]
    public void A_player_can_request_gear_after_his_first_craft_and_a_restart()
    {
        Assert.Equal(["materials"], GetKindsOfRequestableItems(Aid));

        var crafts = _pair.GetService<CraftStorage>();
        Assert.Equal(0, crafts.GetMaxCraftedLevel());
        // Sets the progress in the client's storage directly, without a craft on the server. One
        // use of the recipe lifts the highest crafted level from 0 to 1, which is what unlocks
        // gear.
        crafts.UpdateRecipesProgress(new() { ["make_sword_1"] = 1 });
        Assert.Equal(1, crafts.GetMaxCraftedLevel());
        Assert.Equal(["materials"], GetKindsOfRequestableItems(Aid)); // The list is created only once.

        // Create builds a second controller beside the shared one. It stands for the restart,
        // since it makes its list of categories with the crafted level already at 1.
        using var aidAfterRestart = Korvo.Engine.Game.GlobalContainer.Create<AidRequestsConroller>();
        Assert.Equal(["gear", "materials"], GetKindsOfRequestableItems(aidAfterRestart));
    }

    /// <summary>
    /// Anything that is not a COIN counts as gear. Distinct and Order make the result independent
    /// of how many tabs, shelves and items there are and how they are sorted.
    /// </summary>
    static IEnumerable<string> GetKindsOfRequestableItems(AidRequestsConroller aid) =>
        aid
            .MainCategories.SelectMany(tab => tab.SubCategories)
            .SelectMany(shelf => shelf.Items)
            .Select(item => item.ItemType == ItemType.COIN ? "materials" : "gear")
            .Distinct()
            .Order();

    [Fact]
    public void A_gift_contains_the_ids_of_exactly_the_given_items()
    {
        var items = _pair.GetService<ItemFactory>();
        // Makes one stack whose pieces have separate ids: name "x" and count 5 give x0 to x4.
        ItemBase CreatePieces(string name, int count)
        {
            var first = new InventoryItemDto
            {
                Id = name + 0,
                TemplateId = "wpn_sword_warrior_01_common",
                Types = ItemType.ITEM,
                Subtypes = ItemType.ITEM,
                Count = 1,
            };
            var stack = (ItemBaseStackable)items.GetItem(first, null, Rarity.None);
            // The server data replaces the single record with which the stack was created. That
            // record has the id x0 too, and the total of 5 + 4 below shows that it is not counted
            // twice.
            stack.SetServerData([
                .. Enumerable
                    .Range(0, count)
                    .Select(i => new InventoryItemDto
                    {
                        Id = name + i,
                        Types = ItemType.ITEM,
                        Count = 1,
                    }),
            ]);
            return stack;
        }

        // The request still needs 50 - 2 = 48 pieces, more than the 9 on offer, so the need does
        // not limit the selection of 7.
        Aid.UpdateData(new AidRequestsDto { Requests = [CreateRequest("b", isOwn: false, wanted: 50, received: 2)] });
        var gift = _pair
            .GetService<ChooseItemsForAidRequest.Factory>()
            .Create(Aid.AidRequests[0], [CreatePieces("x", 5), CreatePieces("y", 4)]);
        // The stacks are used up in the order in which they were passed: 7 pieces are all 5 of x
        // and then the first 2 of y.
        gift.AcceptedItemsCount = 7;
        Assert.Equal("x0 x1 x2 x3 x4 y0 y1", string.Join(' ', gift.GetUsedItemsUids()));
        Assert.Equal(5 + 4, gift.TotalAbailableItemsCount);
        Assert.Equal(50 - 2, gift.RequestesItemsCount);
    }

    [Fact]
    public void Aid_replies_are_applied_even_before_the_first_list_arrives()
    {
        // This controller has not received a list, so the reply to the first request must be able
        // to start one.
        using var aid = Korvo.Engine.Game.GlobalContainer.Create<AidRequestsConroller>();
        long CountWood() => _pair.GetService<ArtifactsStorage>().GetItemCountByTemplate("wood");
        var wood = CountWood();
        // The replies name the wood record that the player already has. Their Count is then added
        // to or taken from that record, as the two wood checks below show.
        var record = _pair.GetService<PlayerCurrencies>().GetCurrencyItem("wood").Uid;
        List<InventoryItemDto> CreateWood(int count) =>
            [
                new()
                {
                    Id = record,
                    TemplateId = "wood",
                    Types = ItemType.COIN,
                    Subtypes = ItemType.COIN,
                    Count = count,
                },
            ];

        // The fake reply has to be in place before the request is sent; the steps afterwards let
        // it arrive and be applied.
        _pair.Server.FakeReplies[inquire_aid] = new AidInquiryResponseModel
        {
            CurrentCreditsCount = 3,
            CreatedRequest = CreateRequest("own", isOwn: true, wanted: 2, received: 2),
        };
        aid.AddAidRequest(ItemType.COIN.Of("wood", 2));
        _pair.Step(5);
        Assert.Equal(3, aid.CreditsCount);
        Assert.Equal("own", string.Join(' ', aid.AidRequests.Select(request => request.Id)));

        // The updated request has 2 of 2 collected, so applying this reply both adds the wood and
        // empties the list.
        _pair.Server.FakeReplies[collect_aid_inquiry] = new CollectAidRequestCallbackModel
        {
            AddedItems = CreateWood(2),
            UpdatedRequests = [CreateRequest("own", isOwn: true, wanted: 2, received: 2, collected: 2)],
        };
        aid.CollectAidRequest();
        _pair.Step(5);
        Assert.Equal(wood + 2, CountWood());
        Assert.Empty(aid.AidRequests);

        // Again a controller without a list, this time for giving. The request therefore comes
        // from the factory instead of from AidRequests.
        using var other = Korvo.Engine.Game.GlobalContainer.Create<AidRequestsConroller>();
        // AddedItems is null and no updated request is included. The spent items and the honour
        // points must be applied all the same.
        _pair.Server.FakeReplies[fill_aid_inquiry] = new FillAidRequestCallbackModel
        {
            CurrentHonorPoints = 8,
            SpentItems = CreateWood(2),
            AddedItems = null,
        };
        var request = _pair
            .GetService<AidRequestEntity.Factory>()
            .Create(CreateRequest("b", isOwn: false, wanted: 5, received: 0));
        other.FillAidRequest(_pair.GetService<ChooseItemsForAidRequest.Factory>().Create(request, []));
        _pair.Step(5);
        // The 2 wood collected before are spent again, which brings the amount back to where it
        // started.
        Assert.Equal(wood, CountWood());
        Assert.Equal(8, other.GainedHonorPoints);
    }
}

/// <summary>Sessions in which the player requests and gives aid.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class AidSessionTests
{
    /// <summary>
    /// Time for the reply to a tap to arrive before the test reads its result.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    [Fact]
    public void The_player_can_request_collect_and_give_aid() =>
        PlaySession.Late.Run(game =>
        {
            var aid = game.GetService<AidRequestsConroller>();
            // The clan is joined on the server first, because the aid tab is reached through the
            // clan window.
            game.RunTurn(JoinClan).Tap("Clan").Tap("tabs/Aid").ExpectVisible("Your requests").CheckScreen("aid");
            string[] ages = Ages();
            // The ages of the requests must move on by themselves while the window stays open,
            // without a new list being requested.
            game.Wait(2);
            Assert.NotEqual(ages, Ages());
            var credits = aid.CreditsCount;
            var cloth = Cloth();
            // The wish starts at one piece, and two taps on "more" make it three. This is the 3 in
            // "0/3" and in the cost of 3 * 4 credits.
            game.Tap("Ask for aid")
                .Tap("tabs/Materials")
                .CheckScreen("aid things")
                .Tap("cloth")
                .ExpectVisible("Ask the clan")
                .Tap("more")
                .Tap("more")
                .CheckScreen("aid wish");
            game.Tap("confirm")
                .Wait(Moment)
                .GoBack()
                .ExpectVisible("0/3")
                .Wait(TimeSpan.FromMinutes(4))
                .CheckScreen("aid given");
            // Read before the tap on "Collect", which uses this amount up. It must not be zero, or
            // the comparison of the cloth would hold even if nobody had given anything.
            int ready = aid
                .AidRequests.Find(request => request.IsMineRequest && request.RequestedItem.ItemId == "cloth")
                .CollectCount;
            game.Tap("Collect").Wait(Moment);
            Assert.NotEqual(0, ready);
            Assert.Equal(cloth + ready, Cloth());
            Assert.Equal(credits - 3 * 4, aid.CreditsCount); // A piece of cloth costs four credits.

            game.ExpectVisible("Clan members' requests")
                .Tap("Give")
                .ExpectVisible("Help a member")
                .CheckScreen("aid gift")
                .Tap("confirm")
                .Wait(Moment)
                .CheckScreen("aid after a gift");
            Assert.True(aid.GainedHonorPoints > 0, "Giving aid has earned no honour points.");

            // Without credits, the player cannot open the selection, because he could not request anything there.
            bool CanAsk() =>
                View.Find("ClansScreenView").Object.FindDescendant("ask").GetComponent<Button>().Interactable;
            Assert.True(CanAsk());
            // Goes past the window and asks for as much wood as there are credits, which uses them
            // all up. The button changes only after the reply, hence the wait.
            aid.AddAidRequest(ItemType.COIN.Of("wood", aid.CreditsCount));
            game.WaitUntil(() => !CanAsk(), "the button to rest").CheckScreen("aid without credits").ReturnToTown();

            long Cloth() => game.GetService<ArtifactsStorage>().GetItemCountByTemplate("cloth");
            static string[] Ages() => [.. Screen.Texts.Where(text => text.EndsWith("s ago"))];
        });

    [Fact]
    public void Giving_away_an_item_with_a_rune_needs_confirmation() =>
        PlaySession.Late.Run(game =>
        {
            const string Sword = "wpn_sword_warrior_01_common";
            game.RunTurn(turn =>
            {
                JoinClan(turn);
                // Leaves the sword granted next as the only unequipped one, so the gift has to
                // consist of the sword with the rune.
                turn.Account.Inventory.RemoveAll(item =>
                    item.TemplateId == Sword && item.Status != ItemStatus.EQUIPPED
                );
                turn.Account.GetItem(turn.Grant(ItemType.ITEM.Of(Sword))[0].Id).Customization.Rune = ItemType.RUNE.Of(
                    "rune_ember_1"
                );
                // Writes the request straight into the server's records, on behalf of a clan mate.
                // The clan must have been joined by now, since both its id and its members are
                // read here.
                turn.GetRecords<AidInquiry>()
                    .Add(
                        new()
                        {
                            Id = Sword,
                            Clan = turn.FindClan().Id,
                            Player = turn.GetClanMembers().First(mate => mate.Account.Id != turn.Account.Id).Account.Id,
                            Item = ItemType.ITEM.Of(Sword, 2),
                        }
                    );
                // The client needs both: the player data for the changed inventory, and the list
                // for the new request.
                turn.Refresh(player, aid_inquiries_list);
            });
            var wish = game.GetService<AidRequestsConroller>().AidRequests.Find(request => request.Id == Sword);
            // Replaces the tap on a request in the list: the window takes its request from this
            // cache entry, so it must be set before the message is sent.
            game.SetUiCache("cache_SelectedAidRequest", new OtherPlayerAidRequestScrollElemet(wish))
                .SendUiMessage("TryGiveAidItem");
            // The first "confirm" only brings up the question that names the rune. Going back must
            // leave the sword in the inventory; the second attempt gives it away after "Yes".
            game.Tap("confirm").CheckScreen("aid gift with a rune");
            Assert.Contains(Screen.Texts, text => text.Contains("Spark Rune"));
            game.GoBack();
            Assert.Equal(1, game.Inventory.GetTotalItemCount(Sword));
            game.Tap("confirm").Tap("Yes").Wait(Moment);
            Assert.Equal(0, game.Inventory.GetTotalItemCount(Sword));
            // The request object fetched before the gift is updated in place, from 2 needed swords
            // to 1.
            Assert.Equal(1, wish.NeedCount);
        });

    /// <summary>
    /// Does nothing for a player who already has a clan, so it can be run on any account.
    /// </summary>
    static void JoinClan(Turn turn)
    {
        if (turn.FindClan() != null)
            return;
        // Must come before the join, which names its clan by a fixed id.
        turn.CreateMissingNeighbourClans();
        turn.ExecuteRequest(clan_join, new ClanJoinRequestModel { Candidate = turn.Account.Id, ClanId = "clan_salt" });
    }

    /// <summary>While the player decides, others give some of the requested items, and then the rest.</summary>
    [Fact]
    public void The_gift_window_follows_the_request_and_closes_when_it_is_fulfilled() =>
        PlaySession.Late.Run(game =>
        {
            var aid = game.GetService<AidRequestsConroller>();
            // Exists in the client's model alone, so the test decides what has been received and
            // when.
            var request = new AidRequestDto
            {
                Id = "made up",
                PlayerId = 1_000,
                Nickname = "Ann",
                RequestedItem = ItemType.COIN.Of("wood", 5),
            };
            aid.UpdateDataWithNotification(request);
            // Takes the last element, because a request with a new id is appended to the list.
            game.GetService<CacheDataController>()
                .AddCacheData("cache_SelectedAidRequest", new OtherPlayerAidRequestScrollElemet(aid.AidRequests[^1]));
            game.SendUiMessage("TryGiveAidItem").ExpectVisible("1/5").Tap("more").Tap("more").ExpectVisible("3/5");
            // Of 5 pieces 3 have arrived, so 2 are still needed. The 3 selected are more than that
            // and are lowered to 2, hence "2/2".
            Receive(3);
            game.ExpectVisible("2/2");
            Receive(5);
            game.WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town");

            // The count is the total received so far, not an addition: 3 and then 5 fulfil a
            // request for 5. The update carries the same Id, so it changes the existing request.
            void Receive(int count) =>
                aid.UpdateDataWithNotification(
                    new()
                    {
                        Id = request.Id,
                        PlayerId = request.PlayerId,
                        Nickname = request.Nickname,
                        RequestedItem = request.RequestedItem,
                        ReceivedCount = count,
                    }
                );
        });

    [Fact]
    public void The_credits_of_a_new_day_can_be_spent_at_once() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Pair.RunTurn(turn =>
            {
                // The amount spent only counts for the day stored with it, so Day must be today's
                // number, counted from the Unix epoch: 2 January 1970 would be 1.
                turn.Account.Aid.Spent = 1_000;
                turn.Account.Aid.Day = (turn.Today - DateTimeOffset.UnixEpoch).Days;
            });
            game.RunTurn(turn => turn.Refresh(aid_inquiries_list))
                .SendUiMessage("show_aid_screen_node")
                .Tap("AidItem")
                .ExpectVisible("confirm");
            Assert.Contains("confirm", GetDisabledButtons());
            // The wait carries the session past the daily reset with the window still open. The
            // button must wake up without the window being opened again.
            game.Wait(TimeSpan.FromHours(12)).WaitForIdle();
            Assert.Empty(GetDisabledButtons());
            game.Tap("more").Tap("confirm").WaitUntil(() => Screen.CurrentNode == "AidScreenNode", "the request");

            // Also empty if there is no such button at all; the tap on "confirm" that follows the
            // second check shows that it is there.
            static string[] GetDisabledButtons() =>
                [
                    .. Screen
                        .FindObjects("confirm")
                        .Where(o => !o.GetComponent<Selectable>().IsInteractable)
                        .Select(o => o.Name),
                ];
        });
}
