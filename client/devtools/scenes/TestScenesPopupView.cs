namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;

/// <summary>Leads to the test scenes.</summary>
public sealed class TestScenesPopupView : BaseWindow
{
    SceneTransitorHelper _sceneTransitorHelper;

    [Inject] void Construct(SceneTransitorHelper sceneTransitorHelper) => _sceneTransitorHelper = sceneTransitorHelper;

    public void OpenEffects() => _sceneTransitorHelper.TransitToTestScene("Scene_EffectsTest", "Scene_BattleArena_Vale");
}
