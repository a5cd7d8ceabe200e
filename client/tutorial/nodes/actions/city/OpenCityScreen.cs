namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.SceneManagment;

/// <summary>Takes the player to the town from any other scene.</summary>
public sealed class OpenCityScreen : TutorialUnit
{
    SceneTransitorHelper _sceneTransitorHelper;

    [Inject]
    void Construct(SceneTransitorHelper sceneTransitorHelper) => _sceneTransitorHelper = sceneTransitorHelper;

    protected override void InnerAction() =>
        _sceneTransitorHelper.TransitToCity(showFade: true, waitNodeName: null, onLoadingComplete: null);
}
