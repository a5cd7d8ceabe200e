/*
 * Follows the player's record from the server into the client's Player model. Most tests sign in,
 * broadcast a changed or damaged record with RemoteEventName.player, let the pair take a few steps
 * and then look at the models and at the order of the events. The models are filled again in
 * place, so references taken before a broadcast must show the new values after it. Two tests also
 * restart the client to check what is remembered between sessions: the log entry for a new account
 * and a level-up that was not shown yet.
 */
namespace Korvo.Tests.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>How the server's record becomes the model that the screens show.</summary>
public sealed class PlayerTests : IDisposable
{
    /// <summary>
    /// The start items are the source of the 500 and 60 that the tests expect, so both must be
    /// changed together.
    /// </summary>
    static readonly GameContent Town = BuiltContent.CreateVariant(startItems: "soft:500 wood:60");

    readonly ClientServerPair _pair = new(new InProcessServer(content: Town));

    public void Dispose() => _pair.Dispose();

    Player Player => _pair.GetService<Player>();

    /// <summary>
    /// A path goes through properties as well as dictionary keys, such as "wood" or "house_forge".
    /// The expected values are boxed, so the suffix L matters: it makes the counts long, while
    /// levels are int.
    /// </summary>
    [Theory]
    [InlineData("AccountInfo.Name.Value", "Guest")]
    [InlineData("AccountInfo.Level.Value", 1)]
    [InlineData("PlayerCurrencies.GoldCount", 500L)]
    [InlineData("ArtifactsStorage.AllItems.wood.ItemCount", 60L)]
    [InlineData("ArtifactsStorage.AllItems.chr_helms_medium_01_common.ItemCount", 1L)]
    [InlineData("Houses.AllHouses.house_forge.Level.Value", 1)]
    [InlineData("Houses.Sawmill.ExtractedResource.Config.Id", "wood")]
    [InlineData("UnitStorage.FreeWorkersCount", 2)]
    [InlineData("FreeSlotsCount.FreeSlotsCount", 3)]
    public void The_data_of_a_new_player_can_be_read_by_path(string path, object expected)
    {
        _pair.SignIn();
        Assert.Equal(expected, DataParserService.GetData(Player, path));
        Assert.DoesNotContain(_pair.Log, line => line.StartsWith("PLAYER_STATE ERROR"));
    }

    [Fact]
    public void New_player_data_updates_the_existing_models_and_is_announced_in_order()
    {
        _pair.SignIn();
        var hero = Player.UnitStorage.BattleUnits[0];
        var sawmill = Player.Houses.Sawmill;
        var gold = Player.PlayerCurrencies.GetCurrencyItem("soft");
        var events = new List<string>();
        Player.IsInited.OnlySubscribe(_ => events.Add("inited")); // Must not be raised again.
        Player.OnPlayerDataUpdated += () => events.Add($"refilled with {gold.Count.Value}");
        _pair.GetService<GameMessenger>().Subscribe<PlayerDataUpdateSignal>(_ => events.Add("signal"));
        _pair.GetService<UIMessenger>().Subscribe("PlayerDataUpdated", _ => events.Add("message"));

        // Changes one currency and one hero, so that the handlers can prove when the new data
        // becomes visible: "refilled with 7" means that the model was already filled when the
        // first event was raised.
        SendState(state =>
        {
            state.Inventory.Find(item => item.TemplateId == "soft").Count = 7;
            state.Deck.Find(record => record.Id == hero.Id).Level = 4;
        });

        Assert.Equal(["refilled with 7", "signal", "message"], events);
        // The hero and the sawmill must still be the ones from before the update, as screens may
        // hold on to them. The level is read through the old reference.
        Assert.Equal(hero, Player.UnitStorage.BattleUnits[0]);
        Assert.Equal(sawmill, Player.Houses.Sawmill);
        Assert.Equal(4, hero.Level);
    }

    [Fact]
    public void New_player_data_is_applied_part_by_part_in_a_fixed_order()
    {
        _pair.SignIn();
        var gold = Player.PlayerCurrencies.GetCurrencyItem("soft").Count;
        var hero = Player.UnitStorage.BattleUnits[0];
        var events = new List<string>();
        // Creates the key first, because the next line subscribes to its entry. The broadcast then
        // changes "old" to "new".
        Player.AccountInfoStorage.SetLocalValue("tab", "old");
        Player.AccountInfoStorage.AccountStorage["tab"].OnlySubscribe(_ => events.Add("facts"));
        Player.AccountInfo.Level.OnlySubscribe(_ => events.Add("profile"));
        Player.PvPBattleInfo.RatingBattleAvailable.OnlySubscribe(_ => events.Add("ladder"));
        // The handlers read another part of the model to reveal the order. Single() would throw if
        // the favorites were not filled before the houses, and the handler of the currency must
        // still see the hero at level 1.
        Player.Houses.Forge.Level.OnlySubscribe(_ =>
            events.Add($"city after {Player.FavoritesStorage.FavoritRecipes.Single()}")
        );
        gold.OnlySubscribe(_ => events.Add($"currencies before hero {hero.Level}"));
        Player.OnPlayerDataUpdated += () => events.Add($"end with hero {hero.Level}");

        SendState(state =>
        {
            state.AccountInfo.customProperties["tab"] = "new";
            state.AccountInfo.Level = 9;
            // Negates the current value, so the property is certain to change and to raise its
            // event.
            state.PvPBattleInfo = new() { RatingPvpAvailable = !Player.PvPBattleInfo.RatingBattleAvailable.Value };
            state.Profile = new() { craftFavorite = ["sword"] };
            // An upgraded house has another id, so the id and the level have to change together to
            // describe the same forge at level 2.
            var forge = state.CityHouses.Find(house => house.ID == Player.Houses.Forge.ID);
            forge.ID = Player.Houses.Forge.UpgradeToId;
            forge.Level = 2;
            state.Inventory.Find(item => item.TemplateId == "soft").Count++;
            state.Deck.Find(record => record.Id == hero.Id).Level = 4;
        });
        Assert.Equal(
            ["facts", "profile", "ladder", "city after sword", "currencies before hero 1", "end with hero 4"],
            events
        );
    }

    /// <summary>
    /// The cases go from missing fields through null lists and empty entries to complete entries
    /// whose ids are unknown to the content, such as "ghost".
    /// </summary>
    [Theory]
    [InlineData("""{}""")]
    [InlineData("""{"AccountInfo":null,"Deck":null,"Inventory":null,"Workers":null,"Techs":null}""")]
    [InlineData(
        """{"CityHouses":[null,{}],"Deck":[null,{}],"Inventory":[null,{},{"Types":0,"Status":1}],"Workers":[null,{}]"""
            + ""","CraftList":[null,{}],"Techs":[null,{}],"BuildingMasters":[null,{}],"BuildStorage":[null,{}],"SpellDeck":{"DeckSlots":[null]}}"""
    )]
    [InlineData(
        """{"CityHouses":[{"ID":"castle_in_the_air"}]"""
            + ""","Deck":[{"Id":"ghost","TemplateId":"ghost","IsAvailable":true,"EquippedArtifacts":["nothing"]}]"""
            + ""","Inventory":[{"Id":"x","Types":0,"Status":1,"TemplateId":"x"},{"Id":"y","Types":1,"TemplateId":"y","Count":5}]"""
            + ""","Workers":[{"Id":"nobody","TemplateId":"nobody"}],"CraftList":[{"Uid":"c","CraftId":"c"}],"Techs":[{"Id":"t","Level":9}]"""
            + ""","LadderReward":{"Rewards":[{"Type":3,"Id":"z"}]}}"""
    )]
    public void Damaged_or_partial_player_data_does_not_break_the_client(string state)
    {
        _pair.SignIn();
        var houses = Player.Houses.AllHouses.Count;
        var heroes = Player.UnitStorage.BattleUnits.Count;
        // Sends the raw JSON instead of a PlayerDTO, so that missing fields and nulls reach the
        // client exactly as written.
        _pair.Server.Game.Broadcast(
            RemoteEventName.player,
            SimpleBytesModel.Pack(Newtonsoft.Json.Linq.JToken.Parse(state))
        );
        _pair.Step(5);

        Assert.Equal(houses, Player.Houses.AllHouses.Count);
        // The workers are empty even where the record has no list of them or lists an unknown one,
        // while the number of houses stays the same.
        Assert.Empty(Player.UnitStorage.Workers);
        // A complete record must repair the model after the damaged one. The heroes are compared
        // here and not before, since the damaged record may change them.
        SendState(_ => { });
        Assert.Equal(heroes, Player.UnitStorage.BattleUnits.Count);
        Assert.Equal(2, Player.UnitStorage.FreeWorkersCount);
        Assert.Equal(1, Player.ArtifactsStorage.AllItems["chr_helms_medium_01_common"].ItemCount);
    }

    [Fact]
    public void Every_sign_in_is_logged_and_a_new_account_only_once()
    {
        // As after "Play as a guest": selects the method, but does not contact the server yet.
        _pair.GetService<SocialAuthenticationController>().AuthenticateByType(SocialConst.CredentialType.DEVICE);
        // The second sign-in uses the same account after a restart, so it adds an af_login but no
        // NewUser.
        _pair.SignIn().RestartClient().SignIn();

        Assert.Equal(["SYSTEM GENERAL af_login|", "SYSTEM GENERAL af_login|"], FindLogged("af_login"));
        Assert.Equal(["SYSTEM GENERAL NewUser|af_registration_method;DEVICE;"], FindLogged("NewUser"));

        // The space and the bar around the name make it match as a whole, not as a part of a
        // longer name.
        IEnumerable<string> FindLogged(string name) => _pair.Log.Where(line => line.Contains($" {name}|"));
    }

    /// <summary>Sends the player's complete state with one change.</summary>
    void SendState(Action<PlayerDTO> change)
    {
        // The record is copied within the server's turn and changed afterwards, so the change
        // travels to the client with the broadcast. Without the steps, the client would not have
        // handled it when the caller checks.
        var state = _pair.Server.Game.RunTurn(1, turn => Json.Copy(turn.Account.ToPlayerDto()));
        change(state);
        _pair.Server.Game.Broadcast(RemoteEventName.player, SimpleBytesModel.Pack(state));
        _pair.Step(5);
    }

    [Fact]
    public void A_level_up_is_kept_until_shown_and_omits_unknown_rewards()
    {
        GameEventBuffer.Subscribe();
        // The second entry is left at its defaults, which gives an UnlockBuildingItem below. The
        // level must be the one that is broadcast, or there would be no unlocked content.
        _pair.SignIn().GetService<DynamicConfig>().UnlockOnLevel[7] =
        [
            new()
            {
                Type = UnlockContentType.Recipe,
                Icon = "axe",
                Value = 2,
            },
            new(),
        ];
        _pair.Server.Game.Broadcast(
            RemoteEventName.player_level_up,
            new PlayerLevelUpDto
            {
                Level = 7,
                Reward =
                [
                    new()
                    {
                        TemplateId = "soft",
                        Types = ItemType.COIN,
                        Count = 50,
                    },
                    new() { TemplateId = "nothing", Types = ItemType.ITEM },
                ],
            }
        );
        _pair.Step(5);
        // Taking the event from the buffer does not count as seen: the level is still there after
        // the restart.
        var news = (PlayerLevelUpData)GameEventBuffer.TakeFirst("PlayerLevelUp").Data;
        Assert.Equal(7, news.Level);
        Assert.Equal("soft", news.Rewards.Single().ItemId);
        Assert.Equal(50, news.Rewards.Single().ItemCount);
        Assert.Equal(
            [typeof(UnlockRecipeItem), typeof(UnlockBuildingItem)],
            news.UnlockedContent.Select(item => item.GetType())
        );

        // The player has not seen the news yet. After a restart, he gets it once.
        Assert.Equal([7, null], [GetLevelUpAfterRestart(), GetLevelUpAfterRestart()]);

        // Acts as a player who opens the game and sees the news. RemoveSeenLevel is what makes the
        // second call return null; that call also runs it with nothing left to remove.
        int? GetLevelUpAfterRestart()
        {
            _pair.RestartClient();
            GameEventBuffer.Subscribe();
            var news = _pair.SignIn().GetService<LevelUpQueue>();
            int? level = news.TakeFirstMessage()?.Level;
            news.RemoveSeenLevel();
            return level;
        }
    }
}
