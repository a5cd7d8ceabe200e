namespace Korvo.Core.Signals;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>The player is somewhere with other music.</summary>
/// <param name="piece">Instead of what is usually played there.</param>
public sealed class SetMusicSignal(MusicPlayer.Parameter musicType, EventReference piece = default) : IGameSignal
{
    public readonly MusicPlayer.Parameter MusicType = musicType;
    public readonly EventReference Piece = piece;
}
