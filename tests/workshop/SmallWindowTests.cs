/*
 * Opens a list of screens one after another in a single session of the late game and collects
 * everything that is cut off or covered in a window of 480x720. Screens that hide something behind
 * a tap are checked again after that tap, in the small window and in a larger one. All findings go
 * into one list, which must be empty at the end.
 */
namespace Korvo.Tests;

/// <summary>A small portrait window has enough space for everything in the first hours.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class SmallWindowTests
{
    /// <summary>
    /// These are the names that Gallery.OpenNode takes. Only screens in this list are checked, so a
    /// new one needs an entry here, and a key in HiddenParts has an effect only if it is here too.
    /// </summary>
    static readonly string[] Nodes =
    [
        Driver.TownNode,
        "PreBattleScreen",
        "BattleWinNode",
        "BattleLoseNode",
        "PlayerLevelUpPopupNode",
        "RewardPopupNode",
        "ChestScreenNode",
        "ActivitiesScreenNode",
        "MapScreenNode",
        "CraftScreenNode",
        "CraftItemPopupNode",
        "BarracksScreenNode",
        "ProfileScreenView",
        "CharacterLevelUpPopupNode",
        "CharacterRarityUpPopupNode",
        "CustomizationScreenNode",
        "ItemRequestScreenNode",
        "SmallQuestInfoScreenNode",
        "TownHallScreenNode",
        "BaseBuildingScreenNode",
        "TechnologyScreenNode",
        "QuestScreenNode",
        "InventoryScreenNode",
        "ShopScreenNode",
        "MailScreenNode",
        "FriendsScreenNode",
        "DialogPopupNode",
        "PlayerScreenNode",
        "HeroesInventoryNode",
        "SpellsScreenNode",
        "TowerScreenNode",
        "ChatScreenNode",
        "ClansScreenNode",
        "AidScreenNode",
        "LadderScreenNode",
        "PvPScreenNode",
        "PvPLoadingNode",
        "LabyrinthScreenNode",
        "MergeItemPopupNode",
    ];

    /// <summary>What must be tapped on some screens to see everything that they can show.</summary>
    static readonly Dictionary<string, string> HiddenParts = new()
    {
        ["ProfileScreenView"] = "GearSlot #1",
        ["SpellsScreenNode"] = "SpellSlot #4",
        ["MergeItemPopupNode"] = "?",
    };

    [Fact]
    public void Nothing_is_cut_off_in_a_portrait_window() =>
        PlaySession.Late.Run(game =>
        {
            game.Resize(480, 720);
            // Flaws are gathered and not asserted at once, so that one run reports them for all
            // screens.
            var flaws = new List<string>();
            foreach (string node in Nodes)
            {
                Gallery.OpenNode(game, node);
                CollectFlaws(node);
                // A screen with an entry is checked three times: as opened, after the tap at
                // 480x720, and then at 960x1040. The others are checked once.
                if (HiddenParts.TryGetValue(node, out string part))
                {
                    game.Tap(part);
                    CollectFlaws($"{node}, {part}");
                    // With more space at the sides, other elements are beside it.
                    game.Resize(960, 1040).Wait(1);
                    CollectFlaws($"{node}, {part}, 960x1040");
                    // Without this, all following screens would be checked in the larger window.
                    game.Resize(480, 720);
                }
            }
            Assert.True(flaws.Count == 0, string.Join('\n', flaws));

            // The place comes first in each line, as in "SpellsScreenNode, SpellSlot #4: ...", so
            // that a flaw can be traced to its screen and tap.
            void CollectFlaws(string place) =>
                flaws.AddRange(
                    Screen.FindFlaws().Concat(Screen.FindCoveredElements()).Select(flaw => $"{place}: {flaw}")
                );
        });
}
