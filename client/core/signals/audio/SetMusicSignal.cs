namespace Korvo.Core.Signals;

using Korvo.Audio;
using Korvo.Engine;

/// <summary>Asks for the music of another place or situation.</summary>
/// <param name="piece">If set, is played instead of the usual music for this type.</param>
public sealed class SetMusicSignal(MusicPlayer.Parameter musicType, EventReference piece = default) : IGameSignal
{
    public readonly MusicPlayer.Parameter MusicType = musicType;
    public readonly EventReference Piece = piece;
}
