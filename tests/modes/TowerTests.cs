/*
 * Checks the tower at three depths: the server's rules for starting a floor, the client's storage
 * of floors and enemies, and one full session on the screen. The tests of the storage sign in a
 * client and server pair, set the level in a server turn and read what the client makes of it.
 * TowerLevel is the floor to be fought next, so 21 means that 20 floors are won, and 31 that all
 * 30 are.
 */
namespace Korvo.Tests.Modes;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>The tower, from its rules to its screen.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TowerTests
{
    /// <summary>
    /// Used both to read the current text and to replace it, so the two always concern the same
    /// entry.
    /// </summary>
    const string FloorNameKey = "battle_result_screen_view.tower_mission_name";

    /// <summary>
    /// Writes the level on the server and requests a refresh, because the client's services only
    /// learn of it through the player's data. The steps afterwards let the client process that
    /// data, so callers can read TowerStorage at once.
    /// </summary>
    static PlayerAccountInfo SetTowerLevel(ClientServerPair pair, int floor)
    {
        pair.RunTurn(turn =>
        {
            turn.Account.Info.TowerLevel = floor;
            turn.Refresh(RemoteEventName.player);
        });
        return pair.Step(10).GetService<PlayerAccountInfo>();
    }

    /// <summary>
    /// The session starts at floor 21, so one victory has to show "Floor 21" in the result and
    /// raise the level to 22.
    /// </summary>
    [Fact]
    public void Winning_a_tower_floor_unlocks_the_next_one() =>
        PlaySession.Late.Run(game =>
        {
            game.MakeHeroesUnbeatable()
                .Tap("Battle")
                .Tap("Tower")
                .Wait(2)
                .ExpectVisible("has joined you")
                .CheckScreen("tower");
            // Checks the layout in a narrow and a wide window, then sets 1280 by 720 for the later
            // screenshots.
            game.Resize(1024, 768)
                .CheckScreen("tower narrow")
                .Resize(2560, 1080)
                .CheckScreen("tower wide")
                .Resize(1280, 720);
            game.Tap("pay")
                .EnterArena()
                .CheckScreen("tower hall")
                .FightUntilResult()
                .ExpectVisible("Floor 21")
                .ExpectVisible("Next battle");
            // The client's own account data must have the new level while the result is still
            // shown, before any return to the town.
            Assert.Equal(22, game.GetService<PlayerAccountInfo>().TowerLevel);
            game.Tap("Leave").ExpectVisible("22").ReturnToTown();
            // The town's button opens the mode of the last battle. The other modes can be reached from there.
            game.Tap("Battle").ExpectVisible("22").Tap("back");
            Assert.Equal("ActivitiesScreenNode", Screen.CurrentNode);
            game.ReturnToTown();
        });

    /// <summary>
    /// A text without a placeholder gets the number at its end, so "Floor " becomes "Floor 9". With
    /// "{0}" the number goes there instead, giving "9. floor".
    /// </summary>
    [Theory, InlineData("Floor ", "Floor 9"), InlineData("{0}. floor", "9. floor")]
    public void The_floor_number_is_inserted_where_the_translation_puts_it(string translation, string shownName)
    {
        using var pair = new ClientServerPair(new InProcessServer(content: BuiltContent.Game)).SignIn();
        // The list starts with floor 1, so index 8 is floor 9.
        var ninthFloor = pair.GetService<TowerStorage>().AllMissionList[8];
        // Must be read before the first SetText, or there would be nothing to restore.
        string originalText = FloorNameKey.Translate();
        try
        {
            SetText(translation);
            Assert.Equal(shownName, ninthFloor.MissionName);
        }
        finally
        {
            SetText(originalText); // The texts are static, so the next tests use them, too.
        }

        static void SetText(string text) =>
            Localization.UpdateSystemLocale(
                Json.Write(new { Dict = new[] { new { Key = FloorNameKey, Value = text } } })
            );
    }

    /// <summary>
    /// All checks share one turn of a new guest, and each step removes the reason for the previous
    /// refusal. Their order therefore matters: moving one changes which rule answers first.
    /// </summary>
    [Fact]
    public void Only_the_current_floor_of_an_open_tower_can_be_fought()
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        int player = server.Game.GetOrCreateGuest("climber");
        server.Game.RunTurn(
            player,
            turn =>
            {
                // Floor 1 would be the right one for a beginner, so only the closed tower can be
                // the reason.
                AssertRefused("error_tower_closed", floor: 1);
                // These missions open the tower.
                turn.Grant(Enumerable.Range(1, 4).Select(mission => ItemType.MISSION.Of($"camp_1_{mission}")));
                AssertRefused("error_floor_locked", floor: 2);

                turn.Account.Info.TowerLevel = 3;
                // Floor 2 lies below the level of 3 and counts as won.
                AssertRefused("error_floor_won", floor: 2);
                // Floor 99 is also above the player's level, yet the answer is not
                // "error_floor_locked": whether the mission exists is decided first.
                AssertRefused("incorrect_mission", floor: 99);

                // Pays exactly what the player owns, which leaves no food. Floor 3 is the current
                // one, so only its price is left to refuse it.
                turn.Pay(ItemType.COIN.Of("food", turn.Account.CountItems("food")));
                AssertRefused(ServerError.ERROR_NO_MONEY, floor: 3);

                // An accepted request fails the test too, since Throws demands a Refusal. Its
                // message is the error code that is compared.
                void AssertRefused(string error, int floor) =>
                    Assert.Equal(
                        error,
                        Assert
                            .Throws<Refusal>(() =>
                                turn.ExecuteRequest(
                                    try_tower_start,
                                    new TryBattleStartData { MissionId = $"tower_{floor}" }
                                )
                            )
                            .Message
                    );
            }
        );
    }

    /// <summary>
    /// At level 15 the last boss won is on floor 10 and the next is on 20, so the screen shows 10
    /// to 20. At level 10 that boss is not yet won and the range still starts at 1. The top is
    /// visible once the range reaches floor 30.
    /// </summary>
    [Theory]
    [InlineData(1, "1-10", false)]
    [InlineData(10, "1-10", false)] // the boss is still there
    [InlineData(15, "10-20", false)]
    [InlineData(21, "20-30", true)]
    [InlineData(31, "30-30", true)] // all 30 floors are won
    public void The_screen_shows_the_floors_from_the_last_boss_to_the_next(int reached, string shown, bool isTopSeen)
    {
        using var pair = new ClientServerPair().SignIn();
        SetTowerLevel(pair, reached);
        var tower = pair.GetService<TowerStorage>();
        // MissionList holds only the floors on the screen, unlike AllMissionList; its first and
        // last entries give the range.
        Assert.Equal(shown, $"{tower.MissionList[0].Level}-{tower.MissionList[^1].Level}");
        Assert.Equal(isTopSeen, tower.IsLastLevelVisible());
    }

    /// <summary>
    /// The level goes on to 31 after the last victory, but there is no such floor, so the current
    /// one stays at 30. Below that, both numbers are equal.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(10, 10)]
    [InlineData(15, 15)]
    [InlineData(21, 21)]
    [InlineData(31, 30)] // All 30 floors are won.
    public void The_players_current_floor_is_never_above_the_top_of_the_tower(int towerLevel, int currentFloor)
    {
        using var pair = new ClientServerPair().SignIn();
        SetTowerLevel(pair, towerLevel);
        Assert.Equal(currentFloor, pair.GetService<TowerStorage>().LastFloor);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    [InlineData(15)]
    [InlineData(21)]
    [InlineData(31)] // All 30 floors are won.
    public void A_new_configuration_replaces_the_floors_instead_of_adding_them_again(int towerLevel)
    {
        using var pair = new ClientServerPair().SignIn();
        SetTowerLevel(pair, towerLevel);
        var tower = pair.GetService<TowerStorage>();
        // Counted before the update as well, so that the second count shows what the update did.
        // Floors added again would give 60.
        Assert.Equal(30, tower.AllMissionList.Count);

        // Parsed from the same JSON as the built content, so the number of floors must not change.
        var newConfiguration = Json.Read<DynamicConfig>(BuiltContent.Game.ConfigurationJson);
        pair.GetService<DynamicConfig>().UpdateConfig(newConfiguration);
        Assert.Equal(30, tower.AllMissionList.Count);
    }

    [Fact]
    public void Enemies_on_floors_not_yet_reached_are_shown_dark()
    {
        using var pair = new ClientServerPair().SignIn();
        // Floors 21 to 30 must be dark here. The next call uses the same client, so floors 21 and
        // 22 have to change after they were first shown.
        AssertDarkAbove(20);
        AssertDarkAbove(22); // Two floors are no longer dark.

        void AssertDarkAbove(int reachedFloor)
        {
            SetTowerLevel(pair, reachedFloor);
            foreach (var floor in pair.GetService<TowerStorage>().AllMissionList)
            {
                // A floor fills either Enemies or the two lines; null tells that the lines are in
                // use.
                bool isInTwoLines = floor.Enemies == null;
                // Comparing two booleans checks both directions: a dark enemy on a reached floor
                // fails just like a bright one above it.
                Assert.All(
                    isInTwoLines ? [.. floor.FirstLine, .. floor.SecondLine] : floor.Enemies,
                    enemy => Assert.Equal(floor.Level > reachedFloor, enemy.AvatarData.PhotoPresetId.EndsWith("_dark"))
                );
            }
        }
    }

    /// <summary>
    /// "B" is the boss. More than three enemies stand in two lines, which are shifted if they are equally long.
    /// </summary>
    [Theory]
    [InlineData("B a c", "", "a B c", "", false)]
    [InlineData("a b c B", "a b", "", "c B", true)]
    [InlineData("B a c d e", "d a c", "", "B e", false)]
    [InlineData("a B c d e f", "a d c", "", "e B f", true)]
    public void A_tower_boss_stands_in_the_middle_of_the_front_line(
        string enemies,
        string behind,
        string alone,
        string inFront,
        bool isShifted
    )
    {
        using var pair = new ClientServerPair().SignIn();
        string[] names = enemies.Split(' ');
        // Every place has a look of its own, so that GetNames can find the letter again from the
        // look. A case with more than six enemies would need more entries.
        string[] looks = ["imp", "cobble", "toadstool", "bogling", "wisp", "snowman"];
        var enemyRecords = names.Select(
            (name, place) =>
                new MissionEnemyDto
                {
                    VisualId = looks[place],
                    Level = 1,
                    IsBoss = name == "B",
                }
        );
        var floor = pair.GetService<TowerMissionData.Factory>()
            .Create(
                new()
                {
                    Id = "floor",
                    Level = 9,
                    Enemies = [.. enemyRecords],
                }
            );
        // Only up to three enemies stand here; for more, the list is null and reads as an empty
        // text. With "a b c B", the lines are "a b" and "c B", two each, so they are shifted. With
        // "B a c d e" they have three and two, so they are not.
        Assert.Equal(alone, GetNames(floor.Enemies));
        Assert.Equal(behind, GetNames(floor.FirstLine));
        Assert.Equal(inFront, GetNames(floor.SecondLine));
        Assert.Equal(isShifted, floor.IsNeedApplyOffsetToLines);

        // A missing line counts as empty. An enemy that matches none of the looks gives index -1,
        // and the lookup throws instead of passing unnoticed.
        string GetNames(List<Game.Tower.TowerEnemyData> line) =>
            string.Join(' ', (line ?? []).Select(enemy => names[Array.FindIndex(looks, look => IsOf(enemy, look))]));

        // Compares the enemy's model with the one that the look resolves to. A look without a
        // model matches nothing.
        bool IsOf(Game.Tower.TowerEnemyData enemy, string look) =>
            pair.GetService<ModelConstructor>().GetUnitModelString(look, out string model, out _, lod: 0)
            && enemy.AvatarData.GetModelNameForLoad() == model;
    }
}
