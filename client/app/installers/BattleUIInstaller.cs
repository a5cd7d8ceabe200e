namespace Korvo.App;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Those services of a battle that cannot exist before its canvas does.</summary>
public sealed class BattleUIInstaller(BattleUiLinks battleUiLinks) : IInstaller
{
    public void Install(Container container)
    {
        container.BindInstance(battleUiLinks.Camera2d, "camera2d");
        container.Bind<CameraRaycaster>().WithInterfaces();
    }
}
