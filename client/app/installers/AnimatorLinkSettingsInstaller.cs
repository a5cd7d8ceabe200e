/*
 * Binds an empty property at once and fills it when the settings have loaded. Services can
 * therefore be created before the load ends, but must subscribe or expect the default value until
 * then.
 */
namespace Korvo.App;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings.Models;

/// <summary>Loads the settings that select the animations of characters by their weapons.</summary>
public sealed class AnimatorLinkSettingsInstaller : Component, IInstaller
{
    readonly SpecialReactiveProperty<AnimatorLinkSettings> settingsProperty = new();

    [Authored]
    ContentReference _animatorLinkSettings;

    public void Install(Container container)
    {
        container.BindInstance(settingsProperty);
        // The load is tied to this component's object by AddTo.
        ResourceManager.Instance.Load<AnimatorLinkSettings>(_animatorLinkSettings).AddTo(Object).OnLoadComplete +=
            task => settingsProperty.Value = task.Handle.Result;
    }
}
