/*
 * Passes a rarity to a FlagModelLoader, which loads the flag under the placeholder and then calls
 * back to reset its rotation and copy the placeholder's layer. A rarity that arrives before the
 * settings are injected is dropped, not queued.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings;

/// <summary>Shows the 3D flag of a rarity in a scene.</summary>
public sealed class FlagLoaderComponent : Component
{
    readonly FlagModelLoader _flags;

    [Authored]
    Transform _flagPlaceholder;
    SpecialReactiveProperty<UISettings> _uiSettings;

    /// <summary>
    /// The callback reads the placeholder only when a flag has loaded, because the field is not yet
    /// set during construction.
    /// </summary>
    public FlagLoaderComponent() =>
        _flags = new(flag =>
        {
            flag.Transform.LocalRotation = Quaternion.Identity;
            flag.SetLayerRecursively(_flagPlaceholder.Object.Layer);
        });

    [Inject]
    void Construct(SpecialReactiveProperty<UISettings> uiSettings) => _uiSettings = uiSettings;

    /// <summary>Shows the flag of a rarity; anything else is ignored.</summary>
    public void SetOutput(object value)
    {
        if (value is Rarity rarity && _uiSettings != null)
            _flags.Show(rarity, _uiSettings.Value, _flagPlaceholder);
    }

    [Unused]
    public void SetHeroPlaceholder(Transform placeholder) => _flagPlaceholder = placeholder;

    public void DestroyModel() => _flags.DestroyModel();

    protected override void Destroyed() => DestroyModel();
}
