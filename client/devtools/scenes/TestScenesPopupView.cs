namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;

/// <summary>Opens the test scenes.</summary>
public sealed class TestScenesPopupView : BaseWindow
{
    SceneTransitorHelper _sceneTransitorHelper;
    DialogController _dialogController;

    [Inject]
    void Construct(SceneTransitorHelper sceneTransitorHelper, DialogController dialogController)
    {
        _sceneTransitorHelper = sceneTransitorHelper;
        _dialogController = dialogController;
    }

    /// <summary>
    /// Opens the effects scene. If a dialogue is running, only closes this popup, because the tutorial waits for the
    /// end of the dialogue.
    /// </summary>
    public void OpenEffects()
    {
        if (_dialogController.IsDialogPlaying())
            GoBackIfOpen();
        else
            _sceneTransitorHelper.TransitToTestScene("Scene_EffectsTest", "Scene_BattleArena_Vale");
    }
}
