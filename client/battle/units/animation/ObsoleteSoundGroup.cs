namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>Obsolete: plays no sound, but reports an error. Use <see cref="AnimatorSoundEvent"/> instead.</summary>
public abstract class ObsoleteSoundGroup(string errorMessage) : StateBehaviour
{
    /// <summary>The point in the clip at which the sound would have started, from 0 to 1.</summary>
    float _whenToStartSound;

    string _groupName = "";
    bool _soundPlayed;

    public override void OnEnter(Animator animator) => _soundPlayed = false;

    public override void OnFrame(Animator animator)
    {
        if (_soundPlayed || animator.NormalizedTime % 1 <= _whenToStartSound)
            return;
        _soundPlayed = true;
        Faults.Report(new NotSupportedException(errorMessage));
    }
}

[Obsolete("Use AnimatorSoundEvent.")]
public sealed class AnimatorPlayArmorDependGroup() : ObsoleteSoundGroup("AnimatorPlayArmorDependGroup Obsolete");

[Obsolete("Use AnimatorSoundEvent.")]
public sealed class AnimatorPlayEnemyArmorDependGroup()
    : ObsoleteSoundGroup("AnimatorPlayEnemyArmorDependGroup Obsolete");
