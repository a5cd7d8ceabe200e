/*
 * Prepares the popup's data just before it is shown: the technology selected in the cache is
 * turned into a summary of its levels, which is stored under a second cache entry.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Technology;

/// <summary>Shows all levels of the selected technology.</summary>
public sealed class TechnologyDetailsPopupView : ScrolledPopupView
{
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    public override void PrepareShow()
    {
        // Without a selected technology, the details entry is left as it was.
        if (_cacheDataController.GetData<TechnologyItem>(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME) is { } technology)
            _cacheDataController.AddCacheData(
                UIConst.TECHNOLOGY_DETAILS_CACHE_NAME,
                new AllLevelsTechnologyDetails
                {
                    TechnologyDetails = technology.GetAllLevelDetails,
                    CurrentLevel = technology.Level,
                    Name = technology.LocalizedName,
                    Description = technology.LocalizedDescription,
                }
            );
        // Called last, so that the new entry is already in the cache when the base class prepares
        // the popup.
        base.PrepareShow();
    }
}
