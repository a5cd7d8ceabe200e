namespace Korvo.Engine;

using System.ComponentModel;
using System.Numerics;
using System.Xml;
using SkiaSharp;
using Svg.Skia;

/// <summary>An image from a file: vector art, which is rendered for each size that is needed, or a bitmap.</summary>
[TypeConverter(typeof(Converter))]
public sealed class Sprite : Texture
{
    sealed class Converter()
        : TextConverter<Sprite>(name =>
            UiTheme.HasPicture(name)
                ? UiTheme.GetPicture(name)
                : throw new MissingAssetException(
                    $"There is no picture \"{name}\".",
                    UiTheme.GetPicture(UiTheme.MissingPicture)
                )
        );

    /// <summary>
    /// If a bitmap has this many times the pixels that are needed, a smaller copy is used instead. Uploading one
    /// megabyte to the graphics card takes milliseconds.
    /// </summary>
    const float MinShrinkForCopy = 1.5f;

    /// <summary>A bitmap of at least this size does not stay in memory (see <see cref="_encoded"/>).</summary>
    const int LargeBitmapBytes = 1 << 19;

    /// <summary>
    /// The maximum size of an image: four times the pixels of the largest one in the game, or 64 MB. Without a limit, a
    /// file of a few KB could claim a size that is a thousand times larger.
    /// </summary>
    const long MaxPixels = 1 << 24;

    /// <summary>Replaces entities by their contents, but loads nothing that is outside the file.</summary>
    static readonly XmlReaderSettings SvgReaderSettings = new()
    {
        DtdProcessing = DtdProcessing.Parse,
        XmlResolver = null,
        MaxCharactersFromEntities = 1 << 20,
    };

    /// <summary>Vector art in the sizes that were needed, and smaller copies of bitmaps.</summary>
    static readonly ImageCache<(Sprite Source, int Width, int Height)> RenderedImages = new(windowSizedImages: 10);

    /// <summary>Vector art; null for a bitmap.</summary>
    SKPicture _vector;

    /// <summary>The decoded bitmap. Null for vector art, and for a large bitmap that is not needed now.</summary>
    SKImage _bitmap;

    /// <summary>
    /// The file of a large bitmap. The bitmap can be decoded again from it, so it does not stay in memory beside its
    /// smaller copies.
    /// </summary>
    SKData _encoded;

    public string Name { get; }

    /// <summary>In reference units.</summary>
    public Vector2 Size { get; }
    public override int Width => (int)MathF.Ceiling(Size.X);
    public override int Height => (int)MathF.Ceiling(Size.Y);

    Sprite(string name, SKPicture vector, SKImage bitmap)
    {
        Name = name;
        _vector = vector;
        _bitmap = bitmap;
        Size = vector != null ? new(vector.CullRect.Width, vector.CullRect.Height) : new(bitmap.Width, bitmap.Height);
    }

    /// <summary>
    /// Reads an SVG, PNG, JPEG or WebP file. Null if the file is invalid, if the image is too large, or if an SVG file
    /// contains a bitmap.
    /// </summary>
    public static Sprite Load(string name, byte[] data)
    {
        bool isSvg = data.AsSpan().TrimStart(" \r\n\t\uFEFF"u8).StartsWith("<"u8);
        return isSvg ? LoadVectorArt(name, data) : LoadBitmap(name, data);
    }

    static Sprite LoadVectorArt(string name, byte[] data)
    {
        var svg = new SKSvg(); // Not disposed, because that would also dispose the vector art.
        using var stream = new MemoryStream(data);
        try
        {
            if (ContainsBitmap(data))
                return null;

            var vector = svg.Load(stream);
            if (vector == null)
                return null;

            var area = vector.CullRect;
            bool hasValidSize = !area.IsEmpty && area.Width * area.Height <= MaxPixels;
            return hasValidSize ? new Sprite(name, vector, bitmap: null) : null;
        }
        catch (Exception) // The libraries throw all kinds of exceptions for invalid files.
        {
            return null;
        }
    }

    static Sprite LoadBitmap(string name, byte[] data)
    {
        var encoded = SKData.CreateCopy(data);
        var bitmap = Decode(encoded);
        bool isLarge = bitmap?.Info.BytesSize64 >= LargeBitmapBytes;
        if (isLarge)
            return new Sprite(name, vector: null, bitmap) { _encoded = encoded };

        encoded.Dispose();
        return bitmap == null ? null : new Sprite(name, vector: null, bitmap);
    }

    /// <summary>
    /// Whether an SVG file contains a bitmap. Such files are refused, because the bitmap would be decoded on first use,
    /// however large it is. Searching the bytes for "image" is not enough: a file can be encoded as UTF-16, or spell the
    /// name in an entity.
    /// </summary>
    static bool ContainsBitmap(byte[] svg)
    {
        using var reader = XmlReader.Create(new MemoryStream(svg), SvgReaderSettings);
        while (reader.Read())
            if (reader.LocalName is "image" or "feImage")
                return true;
        return false;
    }

    /// <summary>
    /// Decodes a bitmap now instead of on first use, with its colours in OpenGL's byte order. Otherwise every upload
    /// would convert all pixels, while the decoder does so for free. Null if no part of the image is readable, or if it
    /// is too large.
    /// </summary>
    static SKImage Decode(SKData encoded)
    {
        using var codec = SKCodec.Create(encoded);
        if (codec == null || (long)codec.Info.Width * codec.Info.Height > MaxPixels)
            return null;

        using var pixels = new SKBitmap(CreateImageInfo(codec.Info.Width, codec.Info.Height));
        var result = codec.GetPixels(pixels.Info, pixels.GetPixels());
        // If the file is damaged, its readable part is shown.
        if (result is not (SKCodecResult.Success or SKCodecResult.IncompleteInput or SKCodecResult.ErrorInInput))
            return null;
        pixels.SetImmutable(); // Lets the image take over the pixels instead of copying them.
        return SKImage.FromBitmap(pixels);
    }

    /// <summary>
    /// Encodes the image as a PNG file. Can be called on any thread, because it does not use the cache.
    /// </summary>
    public byte[] ToPng()
    {
        using var uncached = CreateUncachedImage(); // Null for a small bitmap, which is always in memory.
        var image = uncached ?? _bitmap;
        using var pixels = image.PeekPixels();
        using var data = pixels.Encode(ImageFile.Png);
        return data.ToArray();
    }

    /// <summary>
    /// Creates an image that the caller must dispose. Null for a small bitmap, which is always in memory.
    /// </summary>
    SKImage CreateUncachedImage()
    {
        if (_encoded != null)
            return Decode(_encoded);
        return _vector != null ? RenderVectorArt(Width, Height) : null;
    }

    internal static Sprite CreateSolid(string name, int width, int height, Color color)
    {
        using var surface = SKSurface.Create(CreateImageInfo(width, height));
        surface.Canvas.Clear(color.ToSkia());
        return new(name, vector: null, surface.Snapshot());
    }

    /// <summary>Creates a sprite from pixels in OpenGL's order, with the bottom row first.</summary>
    internal static Sprite FromBottomUpPixels(string name, int width, int height, ReadOnlySpan<byte> pixels)
    {
        var bitmap = SKImage.FromPixelCopy(CreateImageInfo(width, height), FlipRows(pixels, height));
        return new(name, vector: null, bitmap);
    }

    /// <summary>
    /// The pixels in OpenGL's order, with the bottom row first. Vector art is rendered large enough for close-ups. Null
    /// if the sprite is disposed.
    /// </summary>
    internal unsafe byte[] ToBottomUpPixels(out int width, out int height)
    {
        const float minLongerSide = 512;
        bool isVectorArt = _vector != null;
        float scale = isVectorArt ? Math.Max(1, minLongerSide / Math.Max(Width, Height)) : 1;
        width = (int)(Width * scale);
        height = (int)(Height * scale);

        using var rendered = isVectorArt ? RenderVectorArt(width, height) : null; // Needed only once, so not cached.
        var image = rendered ?? GetImage(width, height);
        if (image == null)
            return null;

        var pixels = new byte[width * height * 4];
        fixed (byte* first = pixels)
            image.ReadPixels(CreateImageInfo(width, height), (nint)first);
        return FlipRows(pixels, height);
    }

    static SKImageInfo CreateImageInfo(int width, int height) =>
        new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    static byte[] FlipRows(ReadOnlySpan<byte> pixels, int rows)
    {
        var flipped = new byte[pixels.Length];
        int bytesPerRow = pixels.Length / rows;
        for (int y = 0; y < rows; y++)
        {
            int newY = rows - 1 - y;
            pixels.Slice(y * bytesPerRow, bytesPerRow).CopyTo(flipped.AsSpan(newY * bytesPerRow));
        }
        return flipped;
    }

    /// <summary>
    /// The image for a size in pixels. Vector art is rendered, and much larger bitmaps are scaled down, unless that
    /// size is in the cache. Null if the sprite is disposed. Draw the image at once, and do not dispose it: the next
    /// call, for any sprite, may do so.
    /// </summary>
    internal SKImage GetImage(int width, int height)
    {
        bool isMuchLarger = Width * Height >= width * height * MinShrinkForCopy;
        if (_vector == null && !isMuchLarger)
            return GetBitmap();

        var key = (this, width, height);
        if (RenderedImages.Find(key) is { } cached)
            return cached;

        var image = _vector != null ? RenderVectorArt(width, height) : ShrinkBitmap(width, height);
        return image == null ? null : RenderedImages.Add(key, image);
    }

    /// <summary>Decodes a large bitmap again if necessary. Null if the sprite is disposed.</summary>
    SKImage GetBitmap() => _bitmap ??= _encoded == null ? null : Decode(_encoded);

    SKImage RenderVectorArt(int width, int height)
    {
        using var surface = SKSurface.Create(CreateImageInfo(width, height));
        var box = _vector.CullRect;
        surface.Canvas.Scale(width / box.Width, height / box.Height);
        surface.Canvas.Translate(-box.Left, -box.Top);
        surface.Canvas.DrawPicture(_vector);
        return surface.Snapshot();
    }

    /// <summary>
    /// Creates a smaller copy of the bitmap, and then removes a large bitmap from memory. Null if the sprite is disposed.
    /// </summary>
    SKImage ShrinkBitmap(int width, int height)
    {
        var bitmap = GetBitmap();
        if (bitmap == null)
            return null;

        using var surface = SKSurface.Create(CreateImageInfo(width, height));
        ImagePainter.Draw(surface.Canvas, bitmap, SKRect.Create(width, height), scale: 1, paint: null);
        bool canDecodeAgain = _encoded != null;
        if (canDecodeAgain)
        {
            _bitmap.Dispose();
            _bitmap = null;
        }
        return surface.Snapshot();
    }

    public override void Dispose()
    {
        _vector?.Dispose();
        _bitmap?.Dispose();
        _encoded?.Dispose();
        _vector = null;
        _bitmap = null;
        _encoded = null;
        RenderedImages.Remove(key => key.Source == this);
    }

    public override string ToString() => Name;
}
