namespace Korvo.Game.Shop;

using System.Globalization;
using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.Payment;
using Korvo.Tools;

/// <summary>
/// The items that the shop sells, sorted into tabs (main categories). Items for the game's own currencies are available
/// when the server has sent its list. Items for real money are available when the payment service has also sent its
/// products. Every update creates all items and tabs again.
/// </summary>
/// <remarks>
/// An item has one id with three names: SKU, StoreKey in its record, and product id in a purchase. The products of the
/// payment services have other ids, such as the GoogleKey.
/// </remarks>
[DataRoot("ShopStorage")]
public sealed class ShopStorage(
    PurchaseItemFactory purchaseItemFactory,
    CategoryFactory categoryFactory,
    AccountInfoStorage accountInfoStorage
)
{
    const string FallbackCategory = "exception_main_category";

    readonly LastOffersListHelper _lastOffersList = new(accountInfoStorage);
    Dictionary<string, BasePurchaseItem> _internalItems = [];

    public event Action OnUpdated;

    // ---- items ----

    /// <summary>All items, by SKU.</summary>
    public OrderedDictionary<string, BasePurchaseItem> AllItems { get; } = [];

    /// <summary>The items for the game's own currencies, by SKU.</summary>
    public IReadOnlyDictionary<string, BasePurchaseItem> InternalItems => _internalItems;

    /// <summary>All offers. A double offer is contained as two separate offers.</summary>
    public List<OfferStorePurchaseItem> Offers { get; } = [];
    public List<DoubleOfferItem> DoubleOffers { get; } = [];

    public bool TryGetByProductId(string productId, out BasePurchaseItem item) =>
        AllItems.TryGetValue(productId ?? "", out item);

    public bool IsHasSuperpremium() => AllItems.Values.Any(item => item is SuperPremiumStorePurchaseItem);

    static bool IsGift(ItemBase item) => item is InternalStorePurchaseItem_DailyFree;

    /// <summary>Replaces the items for the game's own currencies.</summary>
    public void UpdateInternalStorage(PersonalStoreContainer container)
    {
        var newItems = new Dictionary<string, BasePurchaseItem>();
        foreach (var record in container.StoreOffers ?? [])
            newItems[record.StoreKey] = purchaseItemFactory.GetPurchaseItem(record);

        foreach (string sku in _internalItems.Keys)
            if (!newItems.ContainsKey(sku))
                AllItems.Remove(sku);
        foreach (var (sku, item) in newItems)
            AllItems[sku] = item;

        _internalItems = newItems;
        UpdateCategories();
        OnUpdated?.Invoke();
    }

    /// <summary>Replaces the items for real money, and all offers.</summary>
    /// <param name="products">
    /// The payment service's products. Server records that have no such product are ignored.
    /// </param>
    public void SetData(List<PremiumStore> premiumList, List<DoubleOffer> doubleOffers, List<VantorProduct> products)
    {
        foreach (var item in AllItems.Values.OfType<ExternalStorePurchaseItem>().ToList())
            AllItems.Remove(item.SKU);

        var items = new List<ExternalStorePurchaseItem>();
        foreach (var record in premiumList)
        {
            var product = FindProduct(products, record);
            var item = product == null ? null : purchaseItemFactory.GetPurchaseItem(record, product);
            if (item != null)
                items.Add(item);
        }
        UpdateStoreItems(items, IsNeedLogOffers: true);

        DoubleOffers.Clear();
        foreach (var record in doubleOffers)
            if (FindOffer(record.LeftOffer) is { } left && FindOffer(record.RightOffer) is { } right)
                DoubleOffers.Add(purchaseItemFactory.GetDoubleOfferItem(record, left, right));
        OnUpdated?.Invoke();
    }

    static VantorProduct FindProduct(List<VantorProduct> products, PremiumStore record) =>
        products.Find(product =>
            product.Id != null
            && (product.Id == record.GoogleKey || product.Id == record.AppleKey || product.Id == record.XSollaKey)
        );

    OfferStorePurchaseItem FindOffer(PremiumStore record) =>
        AllItems.GetValueOrDefault(record?.StoreKey ?? "") as OfferStorePurchaseItem;

    void UpdateStoreItems(List<ExternalStorePurchaseItem> items, bool IsNeedLogOffers)
    {
        Offers.Clear();
        foreach (var item in items)
        {
            AllItems[item.SKU] = item;
            if (item is not OfferStorePurchaseItem offer)
                continue;

            Offers.Add(offer);
            if (IsNeedLogOffers && !_lastOffersList.CheckOfferInList(offer.Uid))
            {
                LogOffer(offer);
                _lastOffersList.AddOffer(offer.Uid);
            }
        }

        Offers.Sort();
        UpdateCategories();
    }

    static void LogOffer(OfferStorePurchaseItem offer)
    {
        var record = offer.StaticPremiumStore;
        // Removes the first character of the text, which is the currency sign.
        string priceText = record.XsollaPrice?.Length > 0 ? record.XsollaPrice[1..] : "";
        decimal.TryParse(priceText, NumberStyles.Number, CultureInfo.InvariantCulture, out decimal price);
        VantorLog.PrecreatedLogs.OfferReceived(
            offer.SKU,
            price,
            TimeTools.GetPlainUnixTime(),
            offer.EndTime,
            Describe(record.PrimaryReward),
            Describe(record.Reward),
            Describe(record.BonusReward),
            offer.OfferSlot
        );

        static string Describe(List<ShortItemDto> rewards) => rewards?.ConvertRewardToString() ?? "";
    }

    // ---- tabs ----

    public List<MainCategoryItem> MainCategories { get; } = [];

    /// <summary>The category to show. Buttons that lead to the shop set it before.</summary>
    public MainCategoryItem SelectedMainCategory { get; set; }

    /// <summary>
    /// The visible tab of the selected category. Super premium has no visible tab, because it is sold in that for
    /// premium.
    /// </summary>
    public MainCategoryItem SelectedTab =>
        SelectedMainCategory?.Id == UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID
            ? GetMainCategory(UIConst.SHOP_CATEGORY_PREMIUM_ID) ?? SelectedMainCategory
            : SelectedMainCategory;
    public int SelectedTabIndex => Math.Max(0, MainCategories.FindIndex(tab => tab.Id == SelectedTab?.Id));

    /// <summary>
    /// The items in the selected tab: first gifts, then offers, then all others. Empty for premium, whose tab shows the
    /// three lists below.
    /// </summary>
    public List<ItemBase> SelectedGoods =>
        SelectedTab is { SelectedSubCategory: ShopSubCategoryItem goods, Id: not UIConst.SHOP_CATEGORY_PREMIUM_ID }
            ? [.. goods.Items.Where(IsGift), .. goods.Offers, .. goods.Items.Where(item => !IsGift(item))]
            : [];

    /// <summary>The gifts in the tab for premium. Like each tab of the shop, it only has one sub-category.</summary>
    public List<ItemBase> PremiumGifts =>
        GetMainCategory(UIConst.SHOP_CATEGORY_PREMIUM_ID)?.SelectedSubCategory?.Items.FindAll(IsGift) ?? [];

    /// <summary>Premium for different numbers of days.</summary>
    public List<ItemBase> PremiumTimes => [.. AllItems.Values.OfType<PremiumStorePurchaseItem>().Order()];
    public List<ItemBase> SuperPremiumTimes => [.. AllItems.Values.OfType<SuperPremiumStorePurchaseItem>().Order()];

    public MainCategoryItem GetMainCategory(string id) => MainCategories.Find(tab => tab.Id == id);

    /// <summary>Selects a category. If it does not exist, the selection does not change.</summary>
    public void TrySelectMainCategory(string id) => SelectedMainCategory = GetMainCategory(id) ?? SelectedMainCategory;

    /// <summary>
    /// Returns the id of the tab with a product that contains this item and nothing else, or null. Ignores the tab for
    /// events, because it has its own currency.
    /// </summary>
    public string FindCategoryOf(string itemId)
    {
        var found = AllItems.Values.FirstOrDefault(item =>
            !item.IsHidden
            && item is not OfferStorePurchaseItem
            && item.MainCategory != UIConst.SHOP_CATEGORY_EVENT_ID
            && item.Rewards?.Count == 1
            && item.Rewards[0].ItemId == itemId
        );
        return found?.MainCategory;
    }

    /// <summary>Creates the tabs again. If the selected tabs still exist, they stay selected.</summary>
    public void UpdateCategories()
    {
        string selectedTabId = SelectedMainCategory?.Id;
        var selectedSubCategoryIds = MainCategories
            .Where(tab => tab.SelectedSubCategory != null)
            .ToDictionary(tab => tab.Id, tab => tab.SelectedSubCategory.Id);

        MainCategories.Clear();
        foreach (var item in AllItems.Values)
            if (!item.IsHidden && !string.IsNullOrEmpty(item.MainCategory))
                GetOrCreateCategory(item)?.HandleItem(item, newSubCategory: out _);

        foreach (var tab in MainCategories)
        {
            foreach (var subCategory in tab.SubCategories)
            {
                subCategory.Items.Sort();
                // A sub-category that is missing in the config has no separate list of offers.
                if (subCategory is ShopSubCategoryItem shopSubCategory)
                    shopSubCategory.Offers.Sort();
            }
            tab.SubCategories.Sort();
            tab.SetSubCategory(selectedSubCategoryIds.GetValueOrDefault(tab.Id));
        }

        MainCategories.Sort();
        // If there are no tabs now, the old selection stays, so that the next update can select it again.
        SelectedMainCategory =
            GetMainCategory(selectedTabId) ?? MainCategories.FirstOrDefault() ?? SelectedMainCategory;
        for (int i = 0; i < MainCategories.Count; i++)
            MainCategories[i].Index = i;
    }

    /// <returns>The tab of the item, or the fallback tab if its own is missing in the config.</returns>
    MainCategoryItem GetOrCreateCategory(BasePurchaseItem item)
    {
        var tab = GetMainCategory(item.MainCategory) ?? CreateCategory(item.MainCategory);
        if (tab != null)
            return tab;

        VantorLog.LogError(
            LogCategory.PLAYER_STATE,
            $"Can not create main category <{item.SKU}> category: {item.MainCategory} try create default category"
        );
        return GetMainCategory(FallbackCategory) ?? CreateCategory(FallbackCategory);
    }

    /// <returns>The new tab; null if the category is missing in the config.</returns>
    MainCategoryItem CreateCategory(string id)
    {
        if (categoryFactory.CreateShopCategory(isMain: true, id) is not ShopMainCategoryItem { IsValid: true } tab)
            return null;

        MainCategories.Add(tab);
        return tab;
    }
}
