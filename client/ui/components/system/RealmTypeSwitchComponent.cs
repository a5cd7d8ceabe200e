/*
 * Turns the target on or off once, in Created, depending on whether the authored list contains the
 * current realm type; an empty list hides it.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Shows an object only on certain types of realm.</summary>
public sealed class RealmTypeSwitchComponent : Component
{
    [Authored("realms")]
    List<EnvironmentType> _availableOnRealms = [];

    [Authored("target")]
    SceneObject _targetObject;
    SpecialReactiveProperty<EnvironmentType> _realmType;

    [Inject]
    void Construct(SpecialReactiveProperty<EnvironmentType> realmType) => _realmType = realmType;

    /// <summary>
    /// The value is read here without a subscription.
    /// </summary>
    protected override void Created() => _targetObject.SetActive(_availableOnRealms.Contains(_realmType.Value));
}
