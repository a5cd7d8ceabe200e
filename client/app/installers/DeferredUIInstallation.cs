namespace Korvo.App;

using Korvo.Battle.Messenger;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Waits for the canvas of a battle, adds the services of the interface to the running container, and tells the battle.
/// </summary>
public sealed class DeferredUIInstallation(
    Container container,
    SpecialReactiveProperty<SceneCanvas> sceneCanvasGetter,
    BattleMessenger battleMessenger,
    BattleInviteCallbackModel invite
) : IInitializable, IDisposable
{
    /// <summary>
    /// No sooner: a canvas that is there already would be announced before the battle's other services exist.
    /// </summary>
    public void Initialize() => sceneCanvasGetter.Subscribe(CanvasChanged);

    public void Dispose() => sceneCanvasGetter.Unsubscribe(CanvasChanged);

    void CanvasChanged(SceneCanvas canvas)
    {
        // The holder may still have the canvas of the place before.
        if (!canvas || canvas.Object.GetDownFirst<BattleUiLinks>() is not { } links)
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
