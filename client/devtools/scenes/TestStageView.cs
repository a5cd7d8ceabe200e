/*
 * Sends the player back to the city through one path, Leave, which the back button also uses. The
 * flag is set before the transition is requested, so further presses do nothing.
 */
namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;

/// <summary>Returns from a test scene to the city.</summary>
public sealed class TestStageView : BaseWindow
{
    SceneTransitorHelper _sceneTransitorHelper;
    bool _isLeaving;

    [Inject]
    void Construct(SceneTransitorHelper sceneTransitorHelper) => _sceneTransitorHelper = sceneTransitorHelper;

    public void Leave()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        _sceneTransitorHelper.TransitToCity(showFade: true, waitNodeName: "TownScreenNode", onLoadingComplete: null);
    }

    public override bool HandleBackButton()
    {
        Leave();
        return true;
    }
}
