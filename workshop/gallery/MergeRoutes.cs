namespace Korvo.Workshop;

sealed class MergeRoutes : IGalleryRoutes
{
    const string SwordRecipe = "wpn_sword_warrior_02_rare";

    // In some languages, the tab and the button have the same text, so the button is tapped by its object name.
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["MergeItemPopupNode"] = game => game.Tap("Craft").Tap("Merging").Tap("Shadow"),
            ["MergeConfirmPopupNode"] = game =>
            {
                game.RunTurn(turn => turn.Account.Inventory.RemoveAll(item => item.TemplateId == SwordRecipe));
                game.GiveImprovedItem(SwordRecipe);
                game.GiveImprovedItem(SwordRecipe);
                game.SelectMerge("merge_wpn_sword_warrior_02_epic").Tap("Shadow").Tap("brew");
            },
            ["MergeItemInfoPopupNode"] = game => game.Tap("Craft").Tap("Merging").Tap("odds"),
        };
}
