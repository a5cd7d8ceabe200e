namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The enchantments that fit a piece of gear, the selected one, and the request to apply it.</summary>
[DataRoot("EnchantsController")]
public sealed class EnchantsController(
    ArtifactsStorage artifactStorage,
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger,
    CacheDataController cacheData
) : IInitializable, IDisposable
{
    public ItemArtifact SelectedArtifact { get; private set; }
    public EnchantmentItem SelectedEnchant { get; private set; }

    /// <summary>The enchantments for the selected piece, in the order of the inventory.</summary>
    public List<EnchantmentItem> SuitableEnchants { get; private set; } = [];

    [Unused]
    public string InsertCostIcon => SelectedEnchant?.InsertCost.FirstOrDefault()?.ItemIconSmall ?? "";

    [Unused]
    public string InsertCostValue => $"{SelectedEnchant?.InsertCost.FirstOrDefault()?.ItemCount ?? 0}";

    /// <summary>Whether the level of the enchantment is too low to have an effect.</summary>
    public bool IsSelectedEnchantIneffective =>
        SelectedArtifact is { ItemLevel: var gearLevel }
        && SelectedEnchant is { ItemLevel: var enchantLevel }
        && !ImprovementRules.HasEffect(gearLevel, enchantLevel);

    public void Initialize() => uiMessenger.Subscribe(TRY_SHOW_ENCHANT_SCREEN, TryShowEnchantScreen);

    public void Dispose() => uiMessenger.Unsubscribe(TRY_SHOW_ENCHANT_SCREEN, TryShowEnchantScreen);

    public void SelectArtifact(ItemArtifact itemArtifact)
    {
        SelectedArtifact = itemArtifact;
        SuitableEnchants = [.. GetSuitableEnchants(itemArtifact).Order()];
        SelectedEnchant = SuitableEnchants.FirstOrDefault();
    }

    public void SelectEnchant(int runeIndex) =>
        SelectedEnchant = SuitableEnchants.ElementAtOrDefault(runeIndex) ?? SelectedEnchant;

    [Unused]
    public void SelectEnchant(EnchantmentItem item) => SelectedEnchant = item;

    public bool IsAvaliableEnchantsForItem(ItemBase item) => GetSuitableEnchants(item as ItemArtifact).Any();

    /// <param name="insertEnchantCallback">Called with whether the piece was enchanted, and its id.</param>
    public void InsertCurrentEnchant(Action<bool, string> insertEnchantCallback)
    {
        var request = new EnchantItemModel { EnchantmentId = SelectedEnchant.Uid, ItemId = SelectedArtifact.Uid };
        remoteCommunication.Insert(
            RemoteEventName.enchant_item,
            request,
            request.ItemId,
            artifactStorage,
            insertEnchantCallback,
            report: piece =>
                VantorLog.PrecreatedLogs.SendEnchantInsert(
                    piece.ItemRarity.ToString(),
                    piece.HeroTemplateId,
                    piece.EnchantId,
                    piece.ItemId
                )
        );
    }

    /// <summary>
    /// Returns the player's enchantments that fit a piece. Its current enchantment is included, because applying it
    /// again rolls new values, unless that enchantment has a perk: then the server would refuse it.
    /// </summary>
    IEnumerable<EnchantmentItem> GetSuitableEnchants(ItemArtifact artifact)
    {
        if (artifact == null)
            return [];

        string excludedId = artifact.IsEnchantHavePerk ? artifact.EnchantId : null;
        return artifactStorage
            .AllItems.Values.OfType<EnchantmentItem>()
            .Where(enchant =>
                enchant.ValidArtifactTypes?.Contains(artifact.ArtifactType) == true && enchant.ItemId != excludedId
            );
    }

    void TryShowEnchantScreen(UIMessage message)
    {
        // Selects the piece before the popup opens, because the popup reads the data when it is created.
        SelectArtifact(cacheData.GetData<ItemBase>(UIConst.SELECTED_ITEM_CACHE_NAME) as ItemArtifact);
        if (SuitableEnchants.Count > 0)
            uiMessenger.Raise(SHOW_ENCHANT_INSERT_POPUP);
        else
            DialogWindow.Instance.ShowMessage(
                "no_compatible_enchantment.title",
                "no_compatible_enchantment.description",
                onOk: null
            );
    }
}
