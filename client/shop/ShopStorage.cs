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
/// What the shop sells, sorted into its tabs. What the game's own currencies buy is there with the server's list;
/// the rest follows when the payments have told what they can sell. All items and tabs are new objects each time.
/// </summary>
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

    /// <summary>All that is sold, by SKU.</summary>
    public OrderedDictionary<string, BasePurchaseItem> AllItems { get; } = [];

    /// <summary>Halves of double offers are among them.</summary>
    public List<OfferStorePurchaseItem> Offers { get; } = [];
    public List<DoubleOfferItem> DoubleOffers { get; } = [];
    public List<MainCategoryItem> MainCategories { get; } = [];
    public MainCategoryItem SelectedMainCategory { get; set; }

    /// <summary>The tab that shows what is selected: both kinds of premium stand on the page of the plain one.</summary>
    public MainCategoryItem SelectedTab =>
        SelectedMainCategory?.Id == UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID
            ? GetMainCategory(UIConst.SHOP_CATEGORY_PREMIUM_ID) ?? SelectedMainCategory
            : SelectedMainCategory;
    public int SelectedTabIndex =>
        Math.Max(0, MainCategories.FindIndex(tab => tab.Config.ID == SelectedTab?.Config?.ID));

    /// <summary>All that stands on the shelf that is open: gifts first, then what is there only for a time.</summary>
    public List<ItemBase> SelectedGoods =>
        SelectedTab is { SelectedSubCategory: ShopSubCategoryItem shelf, Id: not UIConst.SHOP_CATEGORY_PREMIUM_ID }
            ? [.. shelf.Items.Where(IsGift), .. shelf.Offers, .. shelf.Items.Where(item => !IsGift(item))]
            : [];

    // ---- the page of premium ----

    public List<ItemBase> PremiumGifts =>
        GetMainCategory(UIConst.SHOP_CATEGORY_PREMIUM_ID)?.SelectedSubCategory?.Items.FindAll(IsGift) ?? [];
    public List<ItemBase> PremiumTimes => [.. AllItems.Values.OfType<PremiumStorePurchaseItem>().Order()];
    public List<ItemBase> SuperPremiumTimes => [.. AllItems.Values.OfType<SuperPremiumStorePurchaseItem>().Order()];

    /// <summary>What is sold for the game's own currencies, by SKU.</summary>
    public IReadOnlyDictionary<string, BasePurchaseItem> InternalItems => _internalItems;

    public MainCategoryItem GetMainCategory(string id) => MainCategories.Find(tab => tab.Config.ID == id);

    /// <summary>The selection stays as it is if there is no such category.</summary>
    public void TrySelectMainCategory(string id) => SelectedMainCategory = GetMainCategory(id) ?? SelectedMainCategory;

    /// <summary>
    /// The tab with the goods that are nothing but this; null if nobody sells it by itself, or only an event does, for
    /// money of its own.
    /// </summary>
    public string FindCategoryOf(string itemId) =>
        AllItems
            .Values.FirstOrDefault(item =>
                item
                    is { IsHidden: false, Rewards: [var only], MainCategory: not UIConst.SHOP_CATEGORY_EVENT_ID }
                        and not OfferStorePurchaseItem
                && only.ItemId == itemId
            )
            ?.MainCategory;

    public bool TryGetByProductId(string productId, out BasePurchaseItem item) =>
        AllItems.TryGetValue(productId ?? "", out item);

    public bool IsHasSuperpremium() => AllItems.Values.Any(item => item is SuperPremiumStorePurchaseItem);

    static bool IsGift(ItemBase item) => item is InternalStorePurchaseItem_DailyFree;

    public void UpdateInternalStorage(PersonalStoreContainer container)
    {
        var fresh = new Dictionary<string, BasePurchaseItem>();
        foreach (var record in container.StoreOffers ?? [])
            fresh[record.StoreKey] = purchaseItemFactory.GetPurchaseItem(record);
        foreach (string key in _internalItems.Keys)
            if (!fresh.ContainsKey(key))
                AllItems.Remove(key);
        foreach (var (key, item) in fresh)
            AllItems[key] = item;
        _internalItems = fresh;
        UpdateCategories();
        OnUpdated?.Invoke();
    }

    /// <param name="products">What the payments can sell. A record without its product is left out.</param>
    public void SetData(List<PremiumStore> premiumList, List<DoubleOffer> doubleOffers, List<VantorProduct> products)
    {
        foreach (var item in AllItems.Values.OfType<ExternalStorePurchaseItem>().ToList())
            AllItems.Remove(item.SKU);

        var items =
            from record in premiumList
            let product = products.Find(x =>
                x.Id != null && (x.Id == record.GoogleKey || x.Id == record.AppleKey || x.Id == record.XSollaKey)
            )
            where product != null
            let item = purchaseItemFactory.GetPurchaseItem(record, product)
            where item != null
            select item;
        UpdateStoreItems([.. items], IsNeedLogOffers: true);

        DoubleOffers.Clear();
        foreach (var record in doubleOffers)
            if (FindOffer(record.LeftOffer) is { } left && FindOffer(record.RightOffer) is { } right)
                DoubleOffers.Add(purchaseItemFactory.GetDoubleOfferItem(record, left, right));
        OnUpdated?.Invoke();
    }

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
            if (!IsNeedLogOffers || _lastOffersList.CheckOfferInList(offer.Uid))
                continue;
            LogOffer(offer);
            _lastOffersList.AddOffer(offer.Uid);
        }
        Offers.Sort();
        UpdateCategories();
    }

    static void LogOffer(OfferStorePurchaseItem offer)
    {
        var record = offer.StaticPremiumStore;
        // The price is written with one sign of its currency before it.
        string figure = record.XsollaPrice?.Length > 0 ? record.XsollaPrice[1..] : "";
        decimal.TryParse(figure, NumberStyles.Number, CultureInfo.InvariantCulture, out decimal price);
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

    /// <summary>Sorts everything anew. What was selected stays so, where it still exists.</summary>
    public void UpdateCategories()
    {
        string selected = SelectedMainCategory?.Config?.ID;
        var selectedWithin = MainCategories
            .Where(tab => tab.SelectedSubCategory != null)
            .ToDictionary(tab => tab.Config.ID, tab => tab.SelectedSubCategory.Id);
        MainCategories.Clear();
        foreach (var item in AllItems.Values)
            if (!item.IsHidden && !string.IsNullOrEmpty(item.MainCategory))
                FindCategoryFor(item)?.HandleItem(item, out _);

        foreach (var tab in MainCategories)
        {
            foreach (var shelf in tab.SubCategories)
            {
                shelf.Items.Sort();
                (shelf as ShopSubCategoryItem)?.Offers.Sort();
            }
            tab.SubCategories.Sort();
            tab.SetSubCategory(selectedWithin.GetValueOrDefault(tab.Config.ID));
        }
        MainCategories.Sort();
        SelectedMainCategory = GetMainCategory(selected) ?? MainCategories.FirstOrDefault() ?? SelectedMainCategory;
        for (int i = 0; i < MainCategories.Count; i++)
            MainCategories[i].Index = i;
    }

    MainCategoryItem FindCategoryFor(BasePurchaseItem item)
    {
        if ((GetMainCategory(item.MainCategory) ?? CreateCategory(item.MainCategory)) is { } tab)
            return tab;
        VantorLog.LogError(
            LogCategory.PLAYER_STATE,
            $"Can not create main category <{item.SKU}> category: {item.MainCategory} try create default category"
        );
        return GetMainCategory(FallbackCategory) ?? CreateCategory(FallbackCategory);
    }

    /// <returns>Null if the tables do not know it.</returns>
    MainCategoryItem CreateCategory(string id)
    {
        if (categoryFactory.CreateShopCategory(true, id) is not ShopMainCategoryItem { IsValid: true } tab)
            return null;
        MainCategories.Add(tab);
        return tab;
    }
}
