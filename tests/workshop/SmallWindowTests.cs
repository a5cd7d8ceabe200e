namespace Korvo.Tests;

/// <summary>A small upright window has room for what the first hours need.</summary>
[Collection(nameof(OneClient))]
public sealed class SmallWindowTests
{
    static readonly string[] Nodes =
    [
        Driver.Town,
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
    ];

    [Fact]
    public void Nothing_is_cut_off_in_an_upright_window() =>
        Walk.Late.Through(game =>
        {
            game.Resize(480, 720);
            var flaws = new List<string>();
            foreach (string node in Nodes)
            {
                Gallery.Open(game, node);
                flaws.AddRange(Sight.Flaws().Concat(Sight.Covered()).Select(flaw => $"{node}: {flaw}"));
            }
            Assert.True(flaws.Count == 0, string.Join('\n', flaws));
        });
}
