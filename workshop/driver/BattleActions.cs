namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Battle;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Spells;
using Korvo.GrindBattles;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.UI;
using Korvo.UI.Widgets;

/// <summary>
/// Plays battles, for example <c>game.StartBattle("camp_1_1").PlaceHeroes().StartRound().WaitForResult()</c>.
/// </summary>
public static class BattleActions
{
    public const string GiveUpPopup = "BattleClosePopupNode";
    const int MaxFightSeconds = 300;

    public static bool IsResultShown => Screen.CurrentNode is "BattleWinNode" or "BattleLoseNode";
    public static BattleEnd BattleEnd => PlacementActions.GetService<BattleEnd>();

    internal static void UnequipHeroes(this Turn turn, bool keepWeapons)
    {
        foreach (var hero in turn.Account.Heroes)
        foreach (var item in turn.FindItems(hero.EquippedArtifacts).ToArray())
            if (!keepWeapons || turn.GetGearTemplate(item).Slot != ArtifactSlot.MAIN_HAND)
                turn.UnequipItem(hero.Id, item.Id);
    }

    extension(Driver game)
    {
        /// <summary>Starts a mission like its button, and waits until heroes can be placed.</summary>
        public Driver StartBattle(string mission) => game.SendUiMessage("TryStartMission@" + mission).EnterArena();

        /// <summary>Confirms the warning about unready heroes, if any, and waits until heroes can be placed.</summary>
        public Driver EnterArena()
        {
            if (Screen.CurrentNode == "PlayerNotReadyPopupNode")
                game.Tap("prepare_battle.continue".Translate());
            return game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the preparation").WaitForPlacement();
        }

        /// <summary>
        /// Removes all gear but the weapons. The player is then warned before a battle, and easily loses it.
        /// </summary>
        public Driver UnequipHeroes()
        {
            game.Pair.RunTurn(turn => turn.UnequipHeroes(keepWeapons: true));
            return game.WaitForIdle();
        }

        /// <summary>Starts a duel as if another player had challenged this one. The opponent never arrives.</summary>
        /// <param name="fromEqualPlayer">If true, the opponent has the same heroes as the player.</param>
        public Driver ReceiveDuel(bool fromEqualPlayer = false)
        {
            var server = game.Pair.Server.Game;
            int rival = server.GetOrCreateGuest("rival");
            server.RunTurn(
                game.GetService<Player>().ID,
                turn =>
                {
                    var other = turn.ForPlayer(rival);
                    other.Account.Info.Name = "Berta Ironside";
                    var party = turn.CreateParty();
                    var others = fromEqualPlayer ? party with { Player = rival } : other.CreateParty();
                    turn.StartBattle(turn.Content.CreateBattlePlan(BattleType.DUEL, others, party, "duel", seed: 1));
                }
            );
            return game;
        }

        /// <summary>Starts an automatic battle, like the button of an expedition.</summary>
        public Driver StartAutoBattle(string expedition)
        {
            var mission = game.GetService<CampaignStorage>().FindMissionByName(expedition);
            game.GetService<GrindBattlesStorage>().SetCurrentGrind(mission, forceSetMission: true);
            game.GetService<BattleStarterController>()
                .TryStartMission(
                    mission,
                    isAutoBattle: true,
                    checkPlayerHeroes: false,
                    onPreStart: () =>
                        game.GetService<UIMessenger>()
                            .RaiseEvent(new UIMessage(UIEvents.UIEventsName.SHOW_AUTO_BATTLE_POPUP)),
                    onFailStart: showError =>
                        game.GetService<CacheDataController>().AddCacheData("cache_AutoBattleError", showError)
                );
            return game.WaitForIdle();
        }

        /// <summary>Waits for the fight, and then drags a spell from its card to a cell.</summary>
        public Driver CastSpell(string spell, GridPosition cell) =>
            game.CastSpell(spell, () => PlacementActions.GetScreenPoint(cell));

        /// <param name="getTarget">Called in every frame, because the camera moves meanwhile.</param>
        public Driver CastSpell(string spell, Func<Vector2> getTarget)
        {
            game.WaitUntil(
                () =>
                    PlacementActions.Battle.Status.Value == BattleStatus.Update
                    && Screen.FindObjects("icon_" + spell) is [var icon, ..]
                    && icon.GetComponentInParent<SpellCardView>() is { IsReady: true },
                "the spells"
            );
            PlayerInput.MovePointer(Driver.GetScreenPoint("icon_" + spell));
            PlayerInput.PressPointer();
            game.Pair.Step();
            return game.DragPointerTo(getTarget).ReleasePointer();
        }

        /// <summary>
        /// Casts each spell of the deck once: healing on the weakest hero, the others on the strongest enemy.
        /// </summary>
        public Driver CastAllSpells()
        {
            var slots = game.GetService<SpellStorage>()
                .SpellSlots.Where(slot => slot.SelectedSpell is { ItemCount: > 0 })
                .ToList();
            foreach (var slot in slots)
            {
                // In UpdateStart, the fight is only beginning.
                game.WaitUntil(
                        () =>
                            PlacementActions.IsOpen && PlacementActions.Battle.Status.Value != BattleStatus.UpdateStart,
                        "the fight"
                    )
                    .Wait(1);
                bool isFighting =
                    PlacementActions.IsOpen && PlacementActions.Battle.Status.Value == BattleStatus.Update;
                if (!isFighting)
                    break;

                var living = PlacementActions.Battle.UnitsInBattle.Units.Values.Where(unit => unit.IsAlive.Value);
                bool heals = slot.SelectedSpell.ItemId == "spell_heal_01";
                var target = heals
                    ? living.Where(unit => unit.Team != TeamAttitude.Enemy).MinBy(unit => unit.Health.Value)
                    : living.Where(unit => unit.Team == TeamAttitude.Enemy).MaxBy(unit => unit.Health.Value);
                if (target != null)
                    game.CastSpell(slot.SelectedSpell.ItemId, PlacementActions.Grid.GetCellPosition(target.Position));
            }
            return game;
        }

        /// <summary>Waits until heroes can be placed for the next round, or the battle is over.</summary>
        public Driver WaitForRoundEnd() =>
            game.WaitUntil(() => Screen.CurrentNode != "PreBattleScreen", "the fight")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen" || IsResultShown, "the end of the round");

        /// <summary>Waits until the result screen shows its buttons.</summary>
        public Driver WaitForResult() =>
            game.WaitUntil(() => IsResultShown && BattleEnd.IsShowBattleButtons, "the result").WaitForIdle();

        /// <summary>Plays all remaining rounds with the strongest heroes.</summary>
        public Driver FightUntilResult(bool usesSpells = false)
        {
            while (!IsResultShown)
            {
                game.PlaceHeroes().StartRound();
                if (usesSpells)
                    game.CastAllSpells();
                game.WaitForRoundEnd();
            }
            return game.WaitForResult();
        }

        public Driver GiveUp()
        {
            if (Screen.CurrentNode != GiveUpPopup)
                game.GoBack(); // In a battle, this opens the popup.
            return game.Tap("Yes, leave").WaitForResult();
        }

        /// <summary>
        /// Waits longer than <see cref="ClientServerPair.WaitUntil"/>, and closes dialogues meanwhile.
        /// </summary>
        public Driver WaitUntil(Func<bool> condition, string description)
        {
            for (int frames = 0; !condition(); frames++)
            {
                if (frames * ClientServerPair.FrameTime.TotalSeconds > MaxFightSeconds)
                    throw new PlayException($"Timed out waiting for {description}.", Screen.Describe());
                var dialogs = game.GetService<DialogController>();
                if (
                    Screen.CurrentNode?.StartsWith("Dialog") == true
                    && !Screen.Graph.IsTransitioning
                    && dialogs.IsDialogPlaying()
                )
                    dialogs.EndDialog();
                game.Pair.Step();
            }
            return game;
        }
    }
}
