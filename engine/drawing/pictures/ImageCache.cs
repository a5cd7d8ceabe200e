namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Caches images that can be rendered again. The cache is full when it uses as much memory as a given number of images
/// of the window's size. Then the least recently used images are removed.
/// </summary>
sealed class ImageCache<TKey>(long windowSizedImages)
{
    sealed class Entry
    {
        public SKImage Image;
        public long LastUse;
    }

    readonly Dictionary<TKey, Entry> _entries = [];
    long _bytes;
    long _uses;

    /// <summary>
    /// Null if the image is not in the cache. The result is only valid until the next image is added or removed.
    /// </summary>
    public SKImage Find(TKey key)
    {
        if (!_entries.TryGetValue(key, out var entry))
            return null;

        _uses++;
        entry.LastUse = _uses;
        return entry.Image;
    }

    /// <summary>Adds an image that <see cref="Find"/> has not found, and returns it.</summary>
    public SKImage Add(TKey key, SKImage image)
    {
        _bytes += image.Info.BytesSize64;
        long byteLimit = ImageCacheLimit.GetByteLimit(windowSizedImages, Device.Width, Device.Height);
        while (_bytes > byteLimit && _entries.Count > 0)
            Remove(_entries.MinBy(e => e.Value.LastUse).Key);

        _uses++;
        _entries.Add(key, new() { Image = image, LastUse = _uses });
        return image;
    }

    public void Remove(Predicate<TKey> predicate)
    {
        // A dictionary allows entries to be removed during the enumeration.
        foreach (var key in _entries.Keys)
            if (predicate(key))
                Remove(key);
    }

    void Remove(TKey key)
    {
        _entries.Remove(key, out var entry);
        _bytes -= entry.Image.Info.BytesSize64;
        entry.Image.Dispose();
    }
}
