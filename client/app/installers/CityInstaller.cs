/*
 * Binds the controllers and the view of the city, then hands the city's camera to the scene
 * controller. That controller is looked up by the object name "CityView", so the object must exist
 * under this name when Install runs.
 */
namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.UI;
using KorvoGame.CityScene;

public sealed class CityInstaller : Component, IInstaller
{
    [Authored("camera")]
    Camera _cityCamera;

    public void Install(Container container)
    {
        container.Bind<CitySourceProvider>().WithInterfaces();
        container.Bind<CityView>();
        container.Bind<CityController>().WithInterfaces();
        container.Bind<ExtractedResourceController>().WithInterfaces();
        container.Bind<LevelUpReminder>().WithInterfaces();
        container.Bind<StencilFaderController>().WithInterfaces();

        // Enables the camera only while the city is the active scene.
        var sceneController = SceneObject.Find("CityView").GetComponent<ViewSceneController>();
        sceneController.AddSceneObject(_cityCamera.Object);
    }
}
