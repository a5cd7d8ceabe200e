/*
 * Maps the names of battle screens and popups to the steps that open them. Some routes play a real
 * battle on the server as far as needed, while the league change and the replay list use the faked
 * data of BattleSetup. Routes for later stages build on earlier ones, as the log does on a won
 * battle.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.Remote;

sealed class BattleRoutes : IGalleryRoutes
{
    const string Mission = "camp_1_1";
    const string Expedition = "grind_wood_1";

    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["PreBattleScreen"] = game => game.StartBattle(Mission),
            ["PlayerNotReadyPopupNode"] = OpenNotReadyWarning,
            ["BattleScreenNode"] = game =>
                game.StartBattle("camp_3_8")
                    .PlaceHeroes(2)
                    .StartRound()
                    .WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the fight"),
            ["BattleSettingsPopupNode"] = game => game.StartBattle(Mission).Tap("settings"),
            [BattleActions.GiveUpPopup] = game => game.StartBattle(Mission).GoBack(),
            ["BattleWinNode"] = game => WinBattle(game),
            ["BattleLoseNode"] = game => game.StartBattle(Mission).GiveUp(),
            ["LogsPopupNode"] = game => WinBattle(game).Tap("log"),
            ["PvPTierChangeNode"] = game => game.FakeLeagueChange("bronze", "silver").Tap("Your league"),
            ["ReplayListNode"] = game => game.FakeReplays(8),
            ["AutoBattlePopupNode"] = game => game.StartAutoBattle(Expedition),
        };

    /// <summary>Removes the heroes' gear only in the client, and then lets the server send it again.</summary>
    static void OpenNotReadyWarning(Driver game)
    {
        // Empties the slots of all the client's heroes, so that the attempt to start a mission
        // finds them without gear.
        foreach (var slot in game.GetService<UnitStorage>().BattleUnits.SelectMany(hero => hero.Slots))
            slot.SetOriginalArtifact(null);
        game.SendUiMessage("TryStartMission@camp_1_2");
        // The refresh comes after the message; sent earlier, it would bring the gear back before
        // the mission is tried.
        game.Pair.RunTurn(turn => turn.Refresh(RemoteEventName.player));
        game.WaitForIdle();
    }

    /// <summary>
    /// Returns the driver with the result on show, so that a route can continue from there, as the
    /// log's does.
    /// </summary>
    static Driver WinBattle(Driver game) => game.StartBattle(Mission).PlaceHeroes(2).StartRound().WaitForResult();
}
