/*
 * Maps battle screens and popups to the steps that bring the client to them. Most entries start a
 * battle on the same mission and then differ in how far they take it: settings, retreat, surrender
 * or victory. Win is shared by the two entries that need a won battle, and Warn makes the client's
 * heroes look unready. No state is kept here, so each action depends only on the driver it is
 * given.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.Remote;

sealed class BattleWays : IGalleryWays
{
    const string Mission = "camp_1_1";
    const string Expedition = "grind_wood_1";

    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["PreBattleScreen"] = game => game.StartBattle(Mission),
            ["PlayerNotReadyPopupNode"] = Warn,
            ["BattleScreenNode"] = game =>
                game.StartBattle("camp_3_8")
                    .PlaceHeroes(2)
                    .Fight()
                    .Await(() => Sight.Node == "BattleScreenNode", "the fight"),
            ["BattleSettingsPopupNode"] = game => game.StartBattle(Mission).Tap("settings"),
            [Battles.GiveUpQuestion] = game => game.StartBattle(Mission).Back(),
            ["BattleWinNode"] = game => Win(game),
            ["BattleLoseNode"] = game => game.StartBattle(Mission).GiveUp(),
            ["LogsPopupNode"] = game => Win(game).Tap("log"),
            ["PvPTierChangeNode"] = game => game.ChangeLeague("bronze", "silver").Tap("Your league"),
            ["ReplayListNode"] = game => game.ListReplays(8),
            ["AutoBattlePopupNode"] = game => game.StartAutoBattle(Expedition),
        };

    /// <summary>To the client the heroes seem undressed, until the server tells it better.</summary>
    static void Warn(Driver game)
    {
        // Touches the client's storage, so the start is tried while the client sees empty slots.
        foreach (var slot in game.Get<UnitStorage>().BattleUnits.SelectMany(hero => hero.Slots))
            slot.SetOriginalArtifact(null);
        game.Send("TryStartMission@camp_1_2");
        // Comes after the attempt, because an earlier refresh would bring the artifacts back
        // before the popup could appear.
        game.Pair.Act(turn => turn.Refresh(RemoteEventName.player));
        game.Rest();
    }

    static Driver Win(Driver game) => game.StartBattle(Mission).PlaceHeroes(2).Fight().AwaitResult();
}
