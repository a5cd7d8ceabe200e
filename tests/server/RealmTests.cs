/*
 * Runs a server and clients against each other and checks that they agree. The first test goes
 * through LocalServer's address, the others stay in one process with InProcessServer,
 * ClientServerPair or PlaySession. Chat messages that start with "!adm" act as commands on a test
 * realm, and several tests use them to change the realm. The last two tests give the client's
 * services and the server's rules the same input and compare the answers. As members of one xUnit
 * collection, these tests do not run in parallel with others in it.
 */
namespace Korvo.Tests.Server;

using Korvo.Const;
using Korvo.Desktop;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// The whole server with the whole client, on both types of realm. Both sides must calculate the same.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class RealmTests
{
    static SendChatMessageData CreateMessage(string text) => new() { Message = text };

    /// <summary>
    /// Both rows pass a window size, so the only difference between them is the option that must
    /// decide.
    /// </summary>
    [Theory]
    [InlineData("--size 800x600", EnvironmentType.prod, "error_no_test_realm")]
    [InlineData("--test-realm --size 800x600", EnvironmentType.dev, "ok")]
    public void Only_a_command_line_option_starts_a_test_realm(string arguments, EnvironmentType realm, string answer)
    {
        string data = Directory.CreateTempSubdirectory("korvo-realm-").FullName;
        // Using blocks, unlike using declarations, dispose the client and then the server before
        // the data folder is deleted below.
        using (
            var server = new LocalServer(
                BuiltContent.Folder,
                data,
                CommandLineOptions.Parse(arguments.Split(' '), out _).IsTestRealm
            )
        )
        using (var peer = new TestClient(new Uri(server.WaitForAddress()).Authority))
        {
            peer.SignIn();
            Assert.Equal(realm, peer.Fetch<ServerMetadata>("POST", "status").Environment);
            // The reported environment alone would not prove much, so a command is sent as well: a
            // production realm has to refuse it.
            Assert.Equal(answer, peer.SendRequest(RemoteEventName.chat, CreateMessage("!adm addtotalcoins")).Error);
        }
        Directory.Delete(data, true);
    }

    [Fact]
    public void Starting_the_game_on_a_production_realm_logs_no_errors()
    {
        using var pair = new ClientServerPair(new InProcessServer(content: BuiltContent.Game, isTestRealm: false));
        new Driver(pair.StartGame()).WaitForIdle();

        // The second time, the player is known. Within five minutes, the neighbours chat and send invitations.
        new Driver(pair.RestartClient().StartGame()).Wait(TimeSpan.FromMinutes(5));
        // Comes last so that errors from the first start, the restart and the five minutes of play
        // can all count.
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    [Fact]
    public void Test_commands_grant_all_currencies_items_and_recipes() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            Assert.Equal(
                "error_unknown_command",
                game.Pair.SendRequest(RemoteEventName.chat, CreateMessage("!adm")).Error
            );
            // The trailing space in the second command is deliberate input: it must not make the
            // command unknown.
            foreach (string command in new[] { "addtotalcoins", "addtotalitems ", "addtotalrecipes" })
                Assert.Equal("ok", game.Pair.SendRequest(RemoteEventName.chat, CreateMessage($"!adm {command}")).Error);
            game.Pair.RunTurn(turn =>
            {
                Assert.True(turn.Account.CountItems("hard") > 10_000);
                Assert.All(turn.Config.ItemArtifacts, item => Assert.True(turn.Account.CountItems(item.ID) > 0));
                // Merge recipes are exempt from having to be known. The template id is the
                // message, so a failure names the missing recipe.
                Assert.All(
                    turn.Config.CraftRecipes,
                    recipe =>
                        Assert.True(
                            recipe.RecipeType == RecipeTypes.Merge || turn.Account.KnowsRecipe(recipe.TemplateId),
                            recipe.TemplateId
                        )
                );
            });
        });

    [Fact]
    public void Test_commands_schedule_maintenance_and_announce_a_version()
    {
        using var server = new InProcessServer();
        var peer = new TestClient(server);
        peer.SignIn();
        string Say(string command) => peer.SendRequest(RemoteEventName.chat, CreateMessage($"!adm {command}")).Error;
        // Incomplete or malformed commands must be refused: "maintenance 4" has no duration, and
        // "version 77" does not name a status. They are sent before the valid ones, whose effects
        // are checked below.
        Assert.DoesNotContain(
            "ok",
            new[] { "maintenance", "maintenance 4", "maintenance -1 x", "version", "version 77" }.Select(Say)
        );

        Assert.Equal("ok", Say("maintenance 4 60")); // in 4 minutes, for 60 minutes
        Assert.Equal("ok", Say("version UpdateAvailable"));
        // The times are compared to the second, which needs the server's clock to stand still
        // between the command and this line.
        Assert.Equal(
            server.Time.Now.AddMinutes(4).ToUnixTimeSeconds(),
            peer.Fetch<RealmInfo>("GET", "realm/local").NextStartDownTime
        );
        Assert.Equal(ClientVersionStatus.UpdateAvailable, peer.Fetch<ServerMetadata>("POST", "status").VersionStatus);
    }

    [Fact]
    public void Client_and_server_agree_on_which_requirements_are_met() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var config = BuiltContent.Game.Config;
            ShortItemDto[] progress =
            [
                ItemType.BUILD.Of("house_laboratory", 2),
                ItemType.TECH.Of("tech_farming"),
                ItemType.MISSION.Of("camp_1_1"),
            ];
            // Mixes requirements that are met, unmet and meaningless, such as a mission that does
            // not exist. The test does not say which answer is right, only that both sides give
            // the same.
            List<ShortItemDto> all =
            [
                .. progress,
                .. config.HouseUpgrades.SelectMany(level => level.Requirements),
                .. config.TechnologyTemplate.SelectMany(step => step.Requirements),
                .. config.CraftRecipes.SelectMany(recipe => recipe.UsageRequirements),
                ItemType.MISSION.Of("camp_1_2"),
                ItemType.MISSION.Of("none such"),
                ItemType.COIN.Of("soft", 500),
                ItemType.COIN.Of("soft", 501),
                ItemType.COIN.Of("make_plank"),
                ItemType.GRIND_BATTLE.Of("grind_forest"),
            ];
            var server = game.Pair.Server.Game;
            var id = game.GetService<Player>().ID;
            // Nothing may be met beforehand, or the check after the grant would prove nothing.
            Assert.DoesNotContain(progress, game.GetService<RequirementsController>().IsRequirementsCompleted);
            server.RunTurn(id, turn => turn.Grant(progress));
            // The grant happens on the server, and the client needs some steps to hear of it
            // before it is asked.
            game.Pair.Step(10);
            Assert.True(game.GetService<RequirementsController>().IsRequirementsCompleted([.. progress]));
            // ConvertAll keeps the order, so a difference in the two lists points at the
            // requirement by its index.
            Assert.Equal(
                server.RunTurn(id, turn => all.ConvertAll(turn.Account.Meets)),
                all.ConvertAll(game.GetService<RequirementsController>().IsRequirementsCompleted)
            );
        });

    [Fact]
    public void Client_and_server_apply_modifiers_identically()
    {
        using var pair = new ClientServerPair().SignIn();
        // The fixed seed gives the same hundred templates in each run, so a failure can be
        // repeated.
        var random = new Random(1);
        var config = pair.GetService<DynamicConfig>();
        var formulas = pair.GetService<Formulas>();
        // The empty and null targets are there because both sides must also treat a missing target
        // alike.
        string[] targets = ["all", "forge", "", null];
        ModifierTargetType[] types = [ModifierTargetType.merge_chance, ModifierTargetType.item_price_multiplier];
        config.ModifierTemplates =
        [
            .. Enumerable
                .Range(0, 100)
                .Select(i => new ModifierTemplateClientView
                {
                    Id = $"{i}",
                    TargetId = targets[random.Next(4)],
                    TargetType = types[random.Next(2)],
                    TargetLevel = random.Next(2),
                    MathGroup = (MathGroup)random.Next(2),
                    MathType = (ModifierMathType)random.Next(2),
                }),
        ];
        var active = config.ModifierTemplates.ConvertAll(template => new ModifierDto
        {
            TemplateId = template.Id,
            MathValue = random.NextDouble() - 0.4,
        });
        // The client side is fed through its update methods, the server side through the
        // constructor below, from the same config, list and prices.
        formulas.UpdateModifiers(active);
        formulas.UpdatePriceMultipliers(new() { ["forge"] = 33 });
        // Asks for every combination of 2 types, 4 targets, 2 levels and each MathGroup, applied
        // to a base of 100. The nested order is fixed, so equal positions mean equal questions.
        double[] ComputeValues(IModifiers side) =>
            [
                .. from type in types
                from target in targets
                from level in new[] { 0, 1 }
                from step in Enum.GetValues<MathGroup>()
                select side.GetModifiedValue(type, target, level, step, 100),
            ];
        // The doubles are compared without tolerance, so both sides must also round alike, which
        // can depend on the order of their operations.
        Assert.Equal(
            ComputeValues(formulas),
            ComputeValues(new ActiveModifiers(config, active, new() { ["forge"] = 33 }))
        );
    }
}
