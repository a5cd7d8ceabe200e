/*
 * Plays three clan members against a test server and checks what it accepts, refuses, moves and
 * announces when they ask for, give and collect aid. The constructor founds Ada's clan and lets
 * Bob and Cleo join, so each test starts with a clan without requests. The static helpers send one
 * request and return the reply, whose Error is "ok" or the reason for a refusal. Turns change or
 * read the server's state directly where no request would do. Lists of requests are not part of a
 * reply but arrive as pushes, so a test reads the last push, after asking for it or to prove that
 * it came unasked.
 */
namespace Korvo.Tests.Social;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for aid within a clan.</summary>
public sealed class AidRuleTests : ServerFixture
{
    const int Credits = 40; // of a player of level 1

    /// <summary>One wood costs one credit, and one herb two.</summary>
    static readonly GameContent Town = BuiltContent.CreateVariant(
        config => (config.GetCurrencyConfig("wood").AidCost, config.GetCurrencyConfig("herb").AidCost) = (1, 2),
        changeRules: tables => tables.Aid.CreditsForLevel = Credits,
        startItems: "soft:500 hard:50 food:60 wood:60 ore:45 wool:20"
    );

    /// <summary>
    /// A third member beside Ada and Bob, so that there can be a second giver and a member who
    /// leaves.
    /// </summary>
    readonly TestClient _cleo;

    public AidRuleTests()
        : base(Town)
    {
        _cleo = SignIn("cleo");
        // Founding a clan has a price, so Ada is given exactly that before she sends the request.
        RunTurn(Ada, turn => turn.GrantBeyondLimits(turn.Config.ClanCreatePrice));
        var clan = Ada.SendRequest<ClanPrivateModel>(
            clan_create,
            new ClanCreateModel
            {
                FullName = "The Mended Pots",
                ShortName = "POTS",
                Language = "en_EN",
                Crest = new() { Patterns = [0, 0], Colors = [0, 1] },
                AutoJoin = true,
            }
        ).ClanPrivateInfo;
        // AutoJoin is set above, so both are members as soon as this request returns. Checking the
        // reply here makes a failed setup show up at once instead of as a puzzling refusal in a
        // test.
        foreach (var peer in new[] { Bob, _cleo })
            Assert.Equal(
                "ok",
                peer.SendRequest(
                    clan_join,
                    new ClanJoinRequestModel { Candidate = peer.Player.ID, ClanId = clan.Id }
                ).Error
            );
    }

    /// <summary>
    /// Returns the base type, because a refusal is not an AidInquiryResponseModel. Tests that need
    /// the created request assert the type first.
    /// </summary>
    static RemoteModel RequestAid(TestClient peer, string id, long count, ItemType type = ItemType.COIN) =>
        peer.SendRequest(inquire_aid, new AddAidRequest { Request = type.Of(id, count) });

    /// <summary>
    /// The uids name particular pieces of gear. Without them the request carries just the count,
    /// which is enough for materials.
    /// </summary>
    static RemoteModel GiveAid(TestClient peer, string inquiry, long count, params List<string> uids) =>
        peer.SendRequest(
            fill_aid_inquiry,
            new FillAidRequestModel
            {
                AidRequestId = inquiry,
                ItemsCount = count,
                TransactionItems = uids,
            }
        );

    static CollectAidRequestCallbackModel Collect(TestClient peer, params List<string> inquiries) =>
        peer.SendRequest<CollectAidRequestCallbackModel>(
            collect_aid_inquiry,
            new AidInquiryCollectRequestModel { Inquiries = inquiries }
        );

    /// <summary>
    /// The sum over all three members shows whether aid merely moves items or also creates or loses
    /// some.
    /// </summary>
    long GetTotalAmount(string id) => new[] { Ada, Bob, _cleo }.Sum(peer => GetAmount(peer, id));

    void GrantItems(TestClient peer, params ShortItemDto[] things) =>
        RunTurn(
            peer,
            turn =>
            {
                turn.GrantBeyondLimits(things);
            }
        );

    /// <summary>
    /// Asks for nothing, so it shows what the server has sent on its own since the last event.
    /// </summary>
    static AidRequestsDto GetPushedRequests(TestClient peer)
    {
        return Json.Read<AidRequestsDto>(peer.GetLastPush(aid_inquiries_list));
    }

    /// <summary>
    /// The reply itself says only "ok"; the list comes in a push, which must be read after the
    /// request.
    /// </summary>
    static AidRequestsDto FetchRequests(TestClient peer)
    {
        Assert.Equal("ok", SendRequest(peer, get_aid_inquiries));
        return GetPushedRequests(peer);
    }

    [Fact]
    public void Aid_beyond_the_requested_amount_stays_with_the_giver()
    {
        // Both givers have plenty of herbs, so a refusal below cannot be due to a lack of them.
        // The totals are taken after these grants.
        GrantItems(Bob, ItemType.COIN.Of("herb", 10));
        GrantItems(_cleo, ItemType.COIN.Of("herb", 10));
        long herbs = GetTotalAmount("herb");
        long own = GetAmount(Ada, "herb");
        long cleos = GetAmount(_cleo, "herb");

        // Three herbs at two credits each cost 6, which leaves 34 of the 40 credits.
        var wish = Assert.IsType<AidInquiryResponseModel>(RequestAid(Ada, "herb", 3));
        Assert.Equal(Credits - 3 * 2, wish.CurrentCreditsCount);
        Assert.Equal(0, wish.CreatedRequest.ReceivedCount);
        Assert.Equal(3, wish.CreatedRequest.RequestedItem.Value);
        string id = wish.CreatedRequest.Id;
        // The other members hear of a new request without asking.
        Assert.Equal(id, Json.Read<AidInquiryUpdateModel>(Bob.GetLastPush(update_aid_inquiry)).UpdatedRequest.Id);

        // The giver gets as many honour points as the items cost the other player in credits.
        var gift = Assert.IsType<FillAidRequestCallbackModel>(GiveAid(Bob, id, 2));
        Assert.Equal(2 * 2, gift.CurrentHonorPoints);
        Assert.Equal(2, gift.UpdatedRequest.ReceivedCount);
        Assert.Equal(2, gift.SpentItems.Single().Count);
        // One herb is still missing. A gift of two is refused as a whole and not cut down to one,
        // so Cleo keeps all her herbs.
        Assert.Equal("error_aid_less_needed", GiveAid(_cleo, id, 2).Error);
        Assert.Equal("ok", GiveAid(Bob, id, 1).Error);
        Assert.Equal("error_aid_complete", GiveAid(_cleo, id, 1).Error);
        Assert.Equal(cleos, GetAmount(_cleo, "herb"));
        // Bob's gifts reach Cleo's list as well, although her own were refused.
        Assert.Equal(3, GetPushedRequests(_cleo).Requests.Single().ReceivedCount);

        // The same id twice must count once: 3 herbs are added, not 6. Collecting again later adds
        // nothing.
        var collected = Collect(Ada, id, id);
        Assert.Equal(3, collected.AddedItems.Single().Count);
        Assert.Equal(3, collected.UpdatedRequests.Single().CollectedCount);
        Assert.Empty(Collect(Ada, id).AddedItems);
        // Only now can the total match again, since herbs that are given but not yet collected
        // belong to none of the three.
        Assert.Equal(herbs, GetTotalAmount("herb"));
        Assert.Equal(own + 3, GetAmount(Ada, "herb"));
        Assert.Empty(FetchRequests(Ada).Requests);

        // Bob gave 2 + 1 herbs at two credits each, which makes 6 honour points. The refused gifts
        // earn Cleo nothing here, and Ada sees Bob's points in the member list.
        var members = Json.Read<ClanPrivateModel>(Ada.GetLastPush(clan_get_member_info)).ClanPrivateInfo.Members;
        Assert.Equal(3 * 2, members.Find(member => member.PlayerId == Bob.Player.ID).HonorPoints);
    }

    [Fact]
    public void Invalid_aid_requests_and_gifts_are_refused_and_cost_nothing()
    {
        // The errors match the requests below by position. The first asks for 41 wood at one
        // credit each with 40 credits; the next three name things that cannot be requested; the
        // last two have a count that is not positive.
        Assert.Equal(
            [
                "error_aid_credits",
                "error_aid_not_asked_for",
                "error_aid_not_asked_for",
                "error_aid_not_asked_for",
                Refusal.BadRequest,
                Refusal.BadRequest,
            ],
            new[]
            {
                RequestAid(Ada, "wood", Credits + 1),
                RequestAid(Ada, "hard", 1),
                RequestAid(Ada, "blood", 1),
                RequestAid(Ada, "wood", 1, ItemType.RUNE),
                RequestAid(Ada, "wood", 0),
                RequestAid(Ada, "wood", -5),
            }.Select(reply => reply.Error)
        );
        // Multiplied by any cost above one, this count no longer fits into a long. Which error
        // comes back does not matter, as long as the request is refused.
        Assert.NotEqual("ok", RequestAid(Ada, "steel", long.MaxValue).Error);

        // All of these must succeed, which shows that the refused requests above took up neither
        // places nor credits.
        for (int i = 0; i < AidRules.MaxRequests; i++)
            Assert.Equal("ok", RequestAid(Ada, "wood", 1).Error);
        Assert.Equal("error_aid_too_many", RequestAid(Ada, "wood", 1).Error);
        // The limit applies to each player and not to the clan as a whole.
        Assert.Equal("ok", RequestAid(_cleo, "wood", 1).Error);
        // One credit for each accepted request, and none for the refused ones.
        Assert.Equal(Credits - AidRules.MaxRequests, FetchRequests(Ada).CurrentCreditsCount);

        string id = FetchRequests(Ada).Requests[0].Id;
        GrantItems(Bob, ItemType.COIN.Of("wood", 100));
        long wood = GetAmount(Bob, "wood");
        // In order: Ada gives to herself, the count is negative, two are offered where one is
        // needed, and the id is unknown. An unknown id gets the same answer as a request that is
        // already fulfilled.
        Assert.Equal(
            [Refusal.BadRequest, Refusal.BadRequest, "error_aid_less_needed", "error_aid_complete"],
            new[] { GiveAid(Ada, id, 1), GiveAid(Bob, id, -1), GiveAid(Bob, id, 2), GiveAid(Bob, "nobody", 1) }.Select(
                reply => reply.Error
            )
        );

        // Without a clan, Cleo can neither give nor ask, but fetching the list still succeeds and
        // yields an empty one.
        Assert.Equal("ok", SendRequest(_cleo, clan_leave));
        Assert.Equal(ServerError.ERROR_NO_CLAN, GiveAid(_cleo, id, 1).Error);
        Assert.Equal(ServerError.ERROR_NO_CLAN, RequestAid(_cleo, "wood", 1).Error);
        Assert.Empty(FetchRequests(_cleo).Requests);
        Assert.Equal(wood, GetAmount(Bob, "wood"));
        // The request is Ada's, so Bob gets nothing out of it.
        Assert.Empty(Collect(Bob, id).AddedItems);
    }

    [Fact]
    public void Only_unlocked_gear_of_the_requested_quality_can_be_given()
    {
        // The name without its quality, as BASE_ITEM expects it; an ITEM needs the suffix, such as
        // "_common".
        const string Sword = "wpn_sword_warrior_01";
        Assert.Equal("error_aid_not_asked_for", RequestAid(Ada, Sword + "_common", 1, ItemType.ITEM).Error);

        // Players can request only gear that they have crafted.
        foreach (var smith in new[] { Ada, _cleo })
            RunTurn(smith, turn => turn.Account.RecipeUse["make_sword_1"] = 1);
        GrantItems(Bob, ItemType.BASE_ITEM.Of(Sword, 2));
        // Takes the ids of the swords that Bob is not wearing. The test then locks the last and
        // gives away the first.
        var swords = RunTurn(
            Bob,
            turn =>
                turn.Account.Inventory.FindAll(item =>
                        item.TemplateId == Sword + "_common" && item.Status == ItemStatus.NORMAL
                    )
                    .ConvertAll(item => item.Id)
        );
        string id = Assert
            .IsType<AidInquiryResponseModel>(RequestAid(Ada, Sword + "_common", 1, ItemType.ITEM))
            .CreatedRequest.Id;
        RunTurn(Bob, turn => turn.Account.GetItem(swords[^1]).Locked = true);
        Assert.Equal("error_item_locked", GiveAid(Bob, id, 1, swords[^1]).Error);

        // Bob has selected this item himself, so it may be given with its rune.
        RunTurn(Bob, turn => turn.Account.GetItem(swords[0]).Customization.Rune = ItemType.RUNE.Of("rune_ember_1"));
        Assert.Equal("ok", GiveAid(Bob, id, 1, swords[0]).Error);
        // Just the chosen sword has left the inventory; the locked one is still there.
        Assert.Equal(
            swords[1..],
            RunTurn(
                Bob,
                turn => turn.Account.Inventory.FindAll(item => swords.Contains(item.Id)).ConvertAll(item => item.Id)
            )
        );
        Assert.Equal(Sword + "_common", Collect(Ada, id).AddedItems.Single().TemplateId);

        // A better item, which nobody has requested, is not given either.
        GrantItems(Bob, ItemType.ITEM.Of(Sword + "_rare", 1));
        // Locks every common sword that Bob has left, so the rare one is his only unlocked sword.
        // No uid is sent below, and the server must not fall back on the rare one.
        RunTurn(
            Bob,
            turn =>
                turn.Account.Inventory.FindAll(item => item.TemplateId == Sword + "_common")
                    .ForEach(item => item.Locked = true)
        );
        string other = Assert
            .IsType<AidInquiryResponseModel>(RequestAid(_cleo, Sword + "_common", 1, ItemType.ITEM))
            .CreatedRequest.Id;
        Assert.Equal("error_not_enough_items", GiveAid(Bob, other, 1).Error);
    }

    [Fact]
    public void A_neighbour_who_joins_the_clan_later_also_fulfils_older_requests()
    {
        string id = Assert.IsType<AidInquiryResponseModel>(RequestAid(Ada, "wood", 5)).CreatedRequest.Id;
        AdvanceTime(TimeSpan.FromHours(1));
        Assert.Equal(5, GetNeededAmount());
        // The neighbour joins after the request was made. The hour before has shown that nobody
        // else fulfils it, so the gift in the next hour must come from him.
        RunTurn(Ada, turn => turn.ForPlayer(turn.GetNeighbours()[0]).JoinClan(turn.FindClan()));
        AdvanceTime(TimeSpan.FromHours(1));
        Assert.Equal(0, GetNeededAmount());

        // Reads the server's record, which is still there after the last gift because Ada has not
        // collected anything.
        long GetNeededAmount() => RunTurn(Ada, turn => turn.GetRecords<AidInquiry>().Find(id).Needed);

        void AdvanceTime(TimeSpan time)
        {
            // Moving the clock does no work by itself; the step lets the server act on the time
            // that has passed.
            Server.Time.Advance(time);
            Server.Step();
        }
    }

    [Fact]
    public void Aid_credits_are_restored_every_day()
    {
        // At one credit per wood, this spends all 40 credits at once.
        Assert.Equal("ok", RequestAid(Ada, "wood", Credits).Error);
        Assert.Equal(0, FetchRequests(Ada).CurrentCreditsCount);

        // Sets the clock to the very second that the server announced, so the credits must be back
        // at that moment and not just some time later.
        Server.Time.Now = DateTimeOffset.FromUnixTimeSeconds(FetchRequests(Ada).RefreshTimestamp);
        Server.Step();
        var news = Json.Read<AidInquiryCreditResetModel>(Ada.GetLastPush(reset_aid_inquiry_credits));
        Assert.Equal(Credits, news.CurrentCreditsCount);
        // Read without a new request: the reset is followed by a push of the list with the
        // restored credits.
        Assert.Equal(Credits, GetPushedRequests(Ada).CurrentCreditsCount);
    }

    [Fact]
    public void A_player_who_leaves_the_clan_gets_his_uncollected_aid_by_mail()
    {
        string adasRequest = Assert.IsType<AidInquiryResponseModel>(RequestAid(Ada, "wood", 10)).CreatedRequest.Id;
        string bobsRequest = Assert.IsType<AidInquiryResponseModel>(RequestAid(Bob, "wood", 5)).CreatedRequest.Id;
        GrantItems(Bob, ItemType.COIN.Of("wood", 100));
        // Ada gets 7 of the 10 wood she asked for and does not collect them, so the letter must
        // contain 7 and not 10.
        Assert.Equal("ok", GiveAid(Bob, adasRequest, 7).Error);
        Assert.Equal("ok", GiveAid(_cleo, bobsRequest, 2).Error);
        Server.Step(TimeSpan.FromDays(1)); // The players get new credits, but the requests and gifts stay.

        Assert.Equal("ok", SendRequest(Ada, clan_leave));
        string sent = RunTurn(
            Ada,
            turn => string.Join(' ', turn.Account.Letters[^1].Reward.Rewards.Select(DescribeAmount))
        );
        Assert.Equal("7 wood", sent);

        // Bob is still in the clan, so his request stays.
        Assert.Equal(bobsRequest, GetPushedRequests(Bob).Requests.Single().Id);

        static string DescribeAmount(ShortItemDto thing) => $"{thing.Value} {thing.Id}";
    }
}
