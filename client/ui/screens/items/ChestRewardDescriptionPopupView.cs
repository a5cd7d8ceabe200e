namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Shows the possible contents of the selected chest, and the possible rarities of its gear.</summary>
public sealed class ChestRewardDescriptionPopupView : BaseWindow
{
    [Authored("rarities")]
    RarityItem[] _rarityItems;

    [Authored("scroll")]
    ScrollView _scrollRect;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    // Disables scrolling while the panel changes its size, because the ends of the list are not known until then.
    protected override void ShowAnimationStart()
    {
        _scrollRect.Enabled = false;
        var chest = _cacheDataController.GetData<ItemChest>(UIConst.SELECTED_CHEST_CACHE_NAME);
        foreach (var row in _rarityItems)
            row.itemObject.SetActive(row.rarity >= chest?.MinArtifactsRarity && row.rarity <= chest.MaxArtifactsRarity);
        base.ShowAnimationStart();
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = 0 };
        _scrollRect.Enabled = true;
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        _scrollRect.Enabled = false;
    }
}
