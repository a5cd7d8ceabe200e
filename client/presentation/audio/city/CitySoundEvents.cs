namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>Looping sounds by the object that they belong to, such as a building.</summary>
public sealed class CitySoundEvents<T>
{
    readonly Dictionary<T, CitySoundEvent> _collection = [];

    /// <summary>
    /// Returns the sound of an object, without starting it. If there is none, or one for another event, creates it.
    /// </summary>
    public CitySoundEvent TryAdd(T key, EventReference eventReference, Transform position)
    {
        if (_collection.TryGetValue(key, out var sound))
        {
            sound.TryReplace(eventReference, position);
        }
        else
        {
            sound = new(eventReference, position);
            _collection.Add(key, sound);
        }
        return sound;
    }

    public void TryPlay(T key, EventReference eventReference, Transform position) =>
        TryAdd(key, eventReference, position).Start();

    public void TryPlayAll()
    {
        foreach (var sound in _collection.Values)
            sound.Start();
    }

    public void TryStop(T key, bool fade)
    {
        if (key != null && _collection.TryGetValue(key, out var sound))
            sound.Stop(fade);
    }
}
