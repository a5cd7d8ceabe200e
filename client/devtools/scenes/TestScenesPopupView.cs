namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;

/// <summary>Leads to the test scenes.</summary>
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
    /// Opens the effects. If somebody is speaking, he is heard out first: a lesson waits for the end, which would never
    /// come.
    /// </summary>
    public void OpenEffects()
    {
        if (_dialogController.IsDialogPlaying())
            GoBackIfOpen();
        else
            _sceneTransitorHelper.TransitToTestScene("Scene_EffectsTest", "Scene_BattleArena_Vale");
    }
}
