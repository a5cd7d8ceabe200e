namespace Korvo.Core.Signals;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>Asks to play the music for a place or a situation.</summary>
/// <param name="piece">The music to play instead of the usual one for this type; empty for the usual one.</param>
public sealed class SetMusicSignal(MusicPlayer.Parameter musicType, EventReference piece = default) : IGameSignal
{
    public readonly MusicPlayer.Parameter MusicType = musicType;
    public readonly EventReference Piece = piece;
}
