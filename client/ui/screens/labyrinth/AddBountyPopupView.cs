/*
 * Reads the chosen bounty from a cache entry, which must be filled while the popup is open, and
 * adds it by its template id. PrepareShow empties the entry, so that a choice from an earlier
 * showing cannot be added.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Labyrinth;

/// <summary>Lets the player choose one of a relic's bounties, which strengthen his squad until the run ends.</summary>
public sealed class AddBountyPopupView : BaseWindow
{
    CacheDataController _cache;
    LabyrinthController _labyrinthController;
    bool _isBountyAdded;

    [Inject]
    void Construct(CacheDataController cache, LabyrinthController labyrinthController)
    {
        _cache = cache;
        _labyrinthController = labyrinthController;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _cache.AddCacheData(UIConst.SELECTED_BOUNTY_TO_ADD_CACHE_NAME, data: null);
        _isBountyAdded = false;
    }

    public void AddSelectedBounty()
    {
        // Without a choice, nothing is added and the popup stays open.
        if (_cache.GetData(UIConst.SELECTED_BOUNTY_TO_ADD_CACHE_NAME) is not BountyEntity bounty)
            return;

        _isBountyAdded = true;
        _labyrinthController.AddBounty(bounty.TemplateId);
        GameEventMessage.SendBack(Object);
    }

    /// <summary>
    /// False from the moment a bounty is added until the next PrepareShow.
    /// </summary>
    public override bool HandleBackButton() => !_isBountyAdded;
}
