/*
 * Checks that Json writes and reads the records as the other side of the protocol expects, even
 * where its names or types are odd. Written pairs objects with their expected text; most other
 * tests read a short JSON text and check the type or the members that come out. They cover the
 * choice of a derived type by a key, defaults for missing members, input that must be refused, and
 * the compressed form made by SimpleBytesModel.
 */
namespace Korvo.Tests.Protocol;

using System.Numerics;
using Korvo.Battle;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Newtonsoft.Json;

public sealed class JsonTests
{
    /// <summary>
    /// MemberData needs this to be public and static. Members left unset are expected in the text,
    /// too, as null, 0 or the record's own default, so a new member or a changed default breaks
    /// these rows.
    /// </summary>
    public static readonly TheoryData<object, string> Written = new()
    {
        {
            new SimpleStringDto { ID = 5, DataType = "data" },
            """{"Data":null,"ID":5,"DataType":"data"}"""
        },
        {
            new SimpleIntDto { data = 3 },
            """{"data":3,"ID":0,"DataType":null}"""
        },
        {
            new CharacteristicModel { Id = "a", Value = 5 },
            """{"Id":"a","Value":5.0}"""
        },
        {
            new ShortItemDtoWithRarity
            {
                // Enums are written as numbers here: Rare as 3 and COIN as 1.
                MinimalRarity = Rarity.Rare,
                Type = ItemType.COIN,
                Id = "soft",
                Value = 7,
            },
            """{"MinimalRarity":3,"Type":1,"Id":"soft","Value":7}"""
        },
        {
            new AuthRequestModel { AppId = "a", Credential = new(SocialConst.CredentialType.DEVICE, "X") },
            """{"Credential":{"Type":-1,"Value":"X"},"App":"a","Country":null}"""
        },
        {
            new AddUnitModel
            {
                // The magnitude is written, too, although it is not set here: the root of 3 * 3 +
                // 4 * 4 is 5.
                ID = 2,
                DataType = "data",
                Uid = "u",
                Position = new(3, 4),
            },
            """{"ID":2,"DataType":"data","Uid":"u","Position":{"x":3,"y":4,"magnitude":5.0}}"""
        },
        {
            new SendChatMessageData { Message = "hi" },
            """{"Channel":"general","ID":0,"DataType":null,"Error":null,"Message":"hi"}"""
        },
        { new XSollaTokenDTO(null), """{"CustomParameters":null,"Data":null,"ID":0,"DataType":null}""" },
        {
            new ReplayListCallbackModel { Error = "ok" },
            """{"Data":null,"ID":0,"DataType":"ReplayListCallbackModel","Error":"ok","Body":null}"""
        },
        {
            new AddCustomizationModel
            {
                // Braces without "new" set a member of the object that the record has created
                // itself, so PatternDetails must not start as null.
                UnitId = "u",
                PatternId = "p",
                PatternDetails = { PatternId = "p" },
            },
            """{"UnitId":"u","ItemId":null,"SkinDetails":[],"ColorDetails":{"ColorTemplateId":null,"ColorIndexLayer":0,"ResetColor":false}"""
                + ""","TransmogDetails":{"TransmogId":null,"TransmogTemplateId":null,"ResetTransmog":false}"""
                + ""","PatternDetails":{"PatternId":"p","ResetPattern":false}"""
                + ""","PatternId":"p","ID":0,"DataType":null,"IsHaveTransmog":false,"IsHaveResettedItems":false,"IsHaveDestroyedItems":false}"""
        },
    };

    /// <summary>
    /// Plain text is compared, so the order of the keys and the format of the numbers count.
    /// </summary>
    [Theory, MemberData(nameof(Written))]
    public void JSON_keys_are_complete_and_in_order(object record, string text) =>
        Assert.Equal(text, Json.Write(record));

    /// <summary>What looks like a mistake, but is what the other side expects.</summary>
    [Fact]
    public void Mistakes_in_the_protocol_are_kept()
    {
        Assert.True(Json.Read<PlayerUnitDto>("""{"IsCauUseAmulet":true}""").IsCauUseAmulet);
        Assert.Equal(2, Json.Read<ExpandedLadderAccountModel>("""{"Looses":2}""").Looses);

        // Some keys contain a Cyrillic letter that looks like "c" (\u0441) or "C" (\u0421).
        Assert.Equal(2, Json.Read<BattleEntity>("{\"s\u0441\":2}").Scale);
        // The C# names of these members start with the same Cyrillic letter, so a Latin C in its
        // place would name another member.
        Assert.Equal(7, Json.Read<TimeScrollTemplate>("{\"\u0421ost\":7}").Сost);
        Assert.Single(Json.Read<JoinRequestsResultModel>("{\"\u0421lanSentRequests\":[{}]}").СlanSentRequests);

        // With Latin letters, they are unknown and ignored.
        const int defaultScale = 1;
        Assert.Equal(defaultScale, Json.Read<BattleEntity>("{\"sc\":2}").Scale);
        // The Latin key comes last, so it would replace the 7 with 1 if both were read into the
        // same member.
        Assert.Equal(7, Json.Read<TimeScrollTemplate>("{\"\u0421ost\":7,\"Cost\":1}").Сost);

        // Events are sent by these names, so this one must stay misspelt.
        Assert.Equal("worket_set", nameof(RemoteEventName.worket_set));

        // A unit is added with the record for moves, and moved with the one for new units.
        Assert.Equal(typeof(MoveUnitModel), RemoteEvents.Requests[RemoteEventName.battle_unit_add].Request);
        Assert.Equal(typeof(AddUnitModel), RemoteEvents.Requests[RemoteEventName.battle_unit_move].Request);
    }

    /// <summary>
    /// This is a lower bound: added events pass, but a total below 263 fails.
    /// </summary>
    [Fact]
    public void No_event_of_the_protocol_is_missing() => Assert.True(Enum.GetValues<RemoteEventName>().Length >= 263);

    /// <summary>
    /// The first argument is raw JSON, quotes included, so that null and 3 can stand there as well.
    /// Even a space matters: "ClanPublicInfoRequestModel " selects a type, but without its final
    /// space the reply falls back to RemoteModel.
    /// </summary>
    [Theory]
    [InlineData("\"ClanPublicInfo\"", typeof(PublicClanInfoRemoteModel))]
    [InlineData("\"ClanPublicInfoRequestModel \"", typeof(PublicClanInfoRemoteModel))] // The protocol has this space.
    [InlineData("\"FriendStatisticsDto\"", typeof(OtherPlayerStatisticsResultModel))]
    [InlineData("\"DuelBattleInviteNotificationModel\"", typeof(DuelBattleCallbackModel))]
    // Any other value gives the base type, even the name of a C# class that has another name in the protocol.
    [InlineData("\"ClanPublicInfoRequestModel\"", typeof(RemoteModel))]
    [InlineData("\"OtherPlayerStatisticsResultModel\"", typeof(RemoteModel))]
    [InlineData("\"craftstartresultmodel\"", typeof(RemoteModel))]
    [InlineData("\"AuthTokenData\"", typeof(RemoteModel))]
    [InlineData("\"String\"", typeof(RemoteModel))]
    [InlineData("null", typeof(RemoteModel))]
    [InlineData("3", typeof(RemoteModel))]
    public void A_reply_is_read_as_the_type_that_its_DataType_selects(string dataType, Type record)
    {
        // The key is also found in lower case, and ID and Error must survive whichever type is
        // chosen.
        foreach (var key in new[] { "DataType", "datatype" })
        {
            var reply = Json.Read<RemoteModel>($$"""{"ID":7,"{{key}}":{{dataType}},"Error":"no"}""");
            Assert.Equal(record, reply.GetType());
            Assert.Equal(7, reply.ID);
            Assert.Equal("no", reply.Error);
        }
    }

    /// <summary>
    /// Each reply is created, written and read back through the base type. For a derived type, this
    /// works only if it has a public constructor without parameters and sets by itself the DataType
    /// that selects it, so a new reply type needs both.
    /// </summary>
    [Fact]
    public void Every_expected_reply_type_can_be_deserialized()
    {
        foreach (var reply in RemoteEvents.Requests.Values.SelectMany(e => e.Replies).Distinct())
            Assert.IsType(reply, Json.Read<RemoteModel>(Json.Write(Activator.CreateInstance(reply))));
    }

    [Fact]
    public void Polymorphic_members_are_read_as_the_type_their_key_selects()
    {
        // 19 is the quest for a hero's rarity.
        var rarityQuest = Json.Read<BaseQuestTarget>("""{"Type":19,"RequiredCount":3,"HeroTemplateId":"h"}""");
        Assert.Equal("h", Assert.IsType<UpgradeUnitQuest>(rarityQuest).HeroTemplateId);

        // 1 is the quest for the player's level, which has no members of its own.
        var levelQuest = Json.Read<BaseQuestTarget>("""{"Type":1,"RequiredCount":5}""");
        // A derived quest would also fit the declared type, so only the exact match proves that 1
        // selects none.
        Assert.Equal(5, Assert.IsType<BaseQuestTarget>(levelQuest, exactMatch: true).RequiredCount);

        // Of the rewards, 9 has a type of its own, and 7 has none.
        Assert.IsType<RecipeMasteringRewardContainer>(
            Json.Read<RewardDto>("""{"RewardContainer":{"RewardType":9}}""").RewardContainer
        );
        Assert.IsType<BaseRewardContainer>(Json.Read<BaseRewardContainer>("""{"RewardType":7}"""), exactMatch: true);

        // An offer is a product with this flag.
        Assert.IsType<OfferPremiumStore>(Json.Read<PremiumStore>("""{"IsOffer":true}"""), exactMatch: true);
    }

    [Fact]
    public void Enums_are_read_by_their_names_in_the_protocol() =>
        Assert.Equal(
            CityRequestStatusType.PriceHigh,
            Json.Read<CityRequestClientView>("""{"Status":"price_high"}""").Status
        );

    /// <summary>
    /// An empty object leaves in place what the record sets itself, so changing such an initial
    /// value changes how a message is understood.
    /// </summary>
    [Fact]
    public void Missing_members_get_the_defaults_of_the_protocol()
    {
        Assert.Equal(5000, Json.Read<PlayerUnitDto>("{}").LevelUpPrice.Value);
        Assert.Equal(5, Json.Read<PlayerCityHouseDTO>("{}").WorkerSlotCount);

        var invitation = Json.Read<BattleInviteCallbackModel>("{}");
        Assert.Equal(BattleType.replay, invitation.Type);
        Assert.False(invitation.IsPvP);
    }

    /// <summary>
    /// The vector is put together from separate numbers, here X = 5, and the missing Y becomes 0.
    /// </summary>
    [Fact]
    public void Missing_numbers_of_a_dialogue_phrase_are_zero()
    {
        var phrase = Json.Read<DialogPhraseDTO>("""{"CharacterPositionOffsetX":5}""");
        Assert.Equal(new Vector2(5, 0), phrase.CharacterPositionOffset);
        Assert.Equal(0, phrase.CharacterScale);
    }

    /// <summary>
    /// Null must stay distinct from the position (0, 0).
    /// </summary>
    [Fact]
    public void An_attack_without_a_position_keeps_it_null() =>
        Assert.Null(Json.Read<BattleFireModel>("""{"pos":null}""").pos);

    [Fact]
    public void The_name_of_a_speaker_without_an_id_is_used_as_the_id() =>
        Assert.Equal("Ada", Json.Read<DialogPhraseDTO>("""{"CharacterName":"Ada"}""").CharacterId);

    /// <summary>
    /// Empty text is no error, in contrast to the broken texts below, so a caller has to expect
    /// null.
    /// </summary>
    [Fact]
    public void An_empty_text_is_read_as_null() => Assert.Null(Json.Read<PlayerUnitDto>(""));

    /// <summary>
    /// In turn: an unfinished object, a list in place of an object, text in place of a number, and
    /// a surplus brace, which shows that the text after a complete object is checked, too.
    /// </summary>
    [Theory]
    [InlineData("{")]
    [InlineData("[]")]
    [InlineData("""{"Level":"many"}""")]
    [InlineData("""{"Level":1}}""")]
    public void Invalid_JSON_is_rejected(string text) =>
        Assert.ThrowsAny<JsonException>(() => Json.Read<PlayerUnitDto>(text));

    /// <summary>
    /// Following 100,000 brackets by recursion could use up the stack, which ends a .NET process
    /// and cannot be caught. A JsonException can be.
    /// </summary>
    [Fact]
    public void Deep_nesting_is_refused() =>
        Assert.ThrowsAny<JsonException>(() => Json.Read<RemoteModel>("{\"a\":" + new string('[', 100_000)));

    [Fact]
    public void A_compressed_message_can_be_unpacked_unless_it_is_damaged()
    {
        var player = new PlayerDTO
        {
            AccountId = "Zoë",
            Inventory =
            [
                new()
                {
                    Id = "1",
                    TemplateId = "sword",
                    Count = 2,
                },
            ],
        };
        var text = Json.Write(SimpleBytesModel.Pack(player));
        // Three bytes form one number, the lowest first: 31 + 139 * 256 + 8 * 65536 = 559903.
        Assert.StartsWith("{\"b\":[559903,", text); // the first three bytes of every gzip stream, as one number
        Assert.Equal(Json.Write(player), Json.Write(SimpleBytesModel.Unpack<PlayerDTO>(text)));

        // In turn: no list, an empty list, bytes that are not gzip, and a first byte of 32 instead
        // of 31. The kind of exception is left open.
        foreach (var bad in new[] { "{}", "{\"b\":[]}", "{\"b\":[1,2,3]}", text.Replace("559903", "559904") })
            Assert.ThrowsAny<Exception>(() => SimpleBytesModel.Unpack<PlayerDTO>(bad));
    }
}
