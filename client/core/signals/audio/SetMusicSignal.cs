namespace Korvo.Core.Signals;

using Korvo.Audio;

/// <summary>The player is somewhere with other music.</summary>
public sealed class SetMusicSignal(MusicPlayer.Parameter musicType) : IGameSignal
{
    public readonly MusicPlayer.Parameter MusicType = musicType;
}
