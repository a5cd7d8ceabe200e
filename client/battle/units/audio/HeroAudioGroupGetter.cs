namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// Caches the armour type that determines the sound of a hit on a unit. Destroyed with the unit, because the next unit
/// in this body wears other armour.
/// </summary>
public sealed class HeroAudioGroupGetter : Component, IDisposable
{
    ArmorAudioTypeGetter _getter;

    public ArmorAudioType AudioType
    {
        get
        {
            if (_getter == null && IsAlive)
                _getter = new(Transform);
            return _getter?.AudioType ?? ArmorAudioType.Flesh;
        }
    }

    public void Dispose() => Destroy();
}
