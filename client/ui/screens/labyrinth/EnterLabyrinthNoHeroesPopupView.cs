namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.SceneManagment;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Some hero has no weapon, and nobody should go into the dark like that.</summary>
public sealed class EnterLabyrinthNoHeroesPopupView : BaseWindow
{
    SceneManager _sceneManager;
    SceneTransitorHelper _sceneTransitorHelper;

    [Inject]
    void Construct(SceneManager sceneManager, SceneTransitorHelper sceneTransitorHelper)
    {
        _sceneManager = sceneManager;
        _sceneTransitorHelper = sceneTransitorHelper;
    }

    public void GoToBarracks()
    {
        if (_sceneManager.IsUIGraphInBattleMode)
        {
            _sceneTransitorHelper.TransitToCity(showFade: true, "TownScreenNode", () => Raise(SHOW_BARRACKS_SCREEN));
            return;
        }
        Raise(TRY_OPEN_BARRACKS);
        GameEventMessage.SendBack(Object);
    }
}
