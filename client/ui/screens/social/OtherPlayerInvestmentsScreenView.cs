/*
 * Requests the investments of the player whose id is in the cache, and switches between a loading
 * state and the result. The id must be cached before PrepareShow runs; the reply then swaps the
 * visible objects and raises the event for updating the UI.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows how much another player has paid for the investments of his clan.</summary>
public sealed class OtherPlayerInvestmentsScreenView : BaseWindow
{
    [Authored("investments")]
    SceneObject _investmentsObject;

    [Authored("loading")]
    SceneObject _loadingObject;

    [Authored("empty")]
    SceneObject _emptyObject;

    CacheDataController _cacheDataController;
    OtherPlayerController _otherPlayerController;
    InvestmentsController _investmentsController;

    [Inject]
    void Construct(
        CacheDataController cacheDataController,
        OtherPlayerController otherPlayerController,
        InvestmentsController investmentsController
    )
    {
        _cacheDataController = cacheDataController;
        _otherPlayerController = otherPlayerController;
        _investmentsController = investmentsController;
    }

    public override void PrepareShow()
    {
        // The loading state comes before the request, so that it cannot overwrite the result if
        // the callback runs at once.
        Show(isLoaded: false);
        _otherPlayerController.GetOtherPlayerInvestmentsInfo(
            _cacheDataController.GetData<int>(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME),
            _ =>
            {
                // The reply may arrive after the window is destroyed, when its scene objects can
                // no longer be used.
                if (!IsAlive)
                    return;
                Show(isLoaded: true);
                Raise(UPDATE_OTHER_PLAYER_INVESTMENTS_UI);
            }
        );
        base.PrepareShow();
    }

    void Show(bool isLoaded)
    {
        _investmentsObject.SetActive(isLoaded);
        // The count matters only after loading; until then the controller's list need not belong
        // to this player.
        _emptyObject.SetActive(isLoaded && _investmentsController.OtherPlayerInvestments.Count == 0);
        _loadingObject.SetActive(!isLoaded);
    }
}
