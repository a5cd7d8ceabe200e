namespace Korvo.UI;

using Korvo.Engine;
using Korvo.SceneManagment;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Returns the player to the home screen at the end of the labyrinth. He may still be in the scene of the last battle.
/// </summary>
public sealed class LabyrinthFinishFakeRewardWidget : Component
{
    SceneManager _sceneManager;
    SceneTransitorHelper _sceneTransitorHelper;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(SceneManager sceneManager, SceneTransitorHelper sceneTransitorHelper, UIMessenger uiMessenger)
    {
        _sceneManager = sceneManager;
        _sceneTransitorHelper = sceneTransitorHelper;
        _uiMessenger = uiMessenger;
    }

    public void GoToHomeScreen()
    {
        if (_sceneManager.IsUIGraphInBattleMode)
            _sceneTransitorHelper.TransitToCity(showFade: true, "TownScreenNode", onLoadingComplete: null);
        else
            _uiMessenger.Raise(GO_TO_HOME_SCREEN);
    }
}
