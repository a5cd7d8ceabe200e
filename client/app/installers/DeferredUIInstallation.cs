namespace Korvo.App;

using Korvo.Battle.Messenger;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Waits for the canvas of the battle, then binds the UI's services and raises a signal.</summary>
public sealed class DeferredUIInstallation(
    Container container,
    SpecialReactiveProperty<SceneCanvas> sceneCanvasGetter,
    BattleMessenger battleMessenger,
    BattleInviteCallbackModel invite
) : IInitializable, IDisposable
{
    /// <summary>
    /// Subscribes here and not in the constructor, because the handler may be called at once and needs other services.
    /// </summary>
    public void Initialize() => sceneCanvasGetter.Subscribe(OnCanvasChanged);

    public void Dispose() => sceneCanvasGetter.Unsubscribe(OnCanvasChanged);

    void OnCanvasChanged(SceneCanvas canvas)
    {
        // Ignores the canvas of the previous scene, which may still be in the property.
        if (!canvas || canvas.Object.GetComponentInChildren<BattleUiLinks>() is not { } links)
            return;
        Dispose();
        links.LoadTemplates(
            invite.Debug,
            () =>
            {
                container.Install<BattleUIInstaller>(links);
                container.Start();
                battleMessenger.RaiseEvent(new BattleUiInitializedSignal());
            }
        );
    }
}
