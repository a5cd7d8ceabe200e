namespace Korvo.Engine;

/// <summary>
/// The number of bytes that a cache of rendered images may use. A larger window needs larger images, but beyond a
/// certain size the cache makes nothing faster.
/// </summary>
static class ImageCacheLimit
{
    const long MaxBytes = 128 << 20;

    /// <param name="windowSizedImages">The number of images as large as the window that must fit into the cache.</param>
    public static long GetByteLimit(long windowSizedImages, int width, int height) =>
        Math.Min(windowSizedImages * width * height * sizeof(int), MaxBytes);
}
