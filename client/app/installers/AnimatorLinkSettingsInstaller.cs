namespace Korvo.App;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings.Models;

/// <summary>For places with characters: loads which animations go with what they carry.</summary>
public sealed class AnimatorLinkSettingsInstaller : Component, IInstaller
{
    readonly SpecialReactiveProperty<AnimatorLinkSettings> settingsProperty = new();

    [Authored]
    ContentReference _animatorLinkSettings;

    public void Install(Container container)
    {
        container.BindInstance(settingsProperty).Lazy();
        ResourceManager.Instance.Load<AnimatorLinkSettings>(_animatorLinkSettings).AddTo(Object).OnLoadComplete +=
            task => settingsProperty.Value = task.Handle.Result;
    }
}
