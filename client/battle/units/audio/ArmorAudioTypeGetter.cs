namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Logging;

/// <summary>
/// Determines the sound of a hit on a model. Wood has priority, because it means a shield, which is in front of
/// everything else.
/// </summary>
public sealed class ArmorAudioTypeGetter(Transform root)
{
    public ArmorAudioType AudioType { get; } = Get(root);

    public string AsString => AudioType.ToString();

    public static ArmorAudioType Get(Transform root)
    {
        var parts = root.Object.GetComponentsInChildren<ModelAudioData>();
        if (parts.Length == 0)
        {
            VantorLog.LogError(LogCategory.BATTLE, "Unknown unit audio type");
            return ArmorAudioType.Flesh;
        }

        bool hasShield = parts.Any(part => part.AudioSoundType == ArmorAudioType.Wood);
        return hasShield ? ArmorAudioType.Wood : parts[0].AudioSoundType;
    }
}
