namespace Korvo.Battle.BattleUnit;

using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Engine;

/// <summary>
/// Injects a unit's services into the behaviours of its animator's states. This is repeated for each new controller,
/// because it has its own behaviours.
/// </summary>
public sealed class StateBehaviourInjector : Component
{
    Container _container;
    Animator _animator;
    AnimatorController _injected;

    [Inject]
    void Construct(Container container, UnitMessenger unitMessenger = null)
    {
        _container = unitMessenger == null ? null : container;
        _animator = GetComponent<Animator>();
        _injected = null;
    }

    protected override void OnDisabled() => _injected = null;

    protected override void Frame()
    {
        if (_container == null || _animator.Controller == _injected)
            return;
        _injected = _animator.Controller;
        if (_injected == null)
            return;
        foreach (var behaviour in _animator.Behaviours)
            _container.Inject(behaviour);
    }
}
