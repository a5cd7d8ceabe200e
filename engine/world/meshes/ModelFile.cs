/*
 * Turns a model into bytes and back, so that Read returns the model that Write stored. Write puts
 * a plain head in front, then sends meshes and after them nodes through one compressed stream,
 * with a helper for each kind of part. Read checks the head, unpacks the rest into a buffer that
 * belongs to the thread, and parses it from there. No field has a label, so the order of calls is
 * the format: each Write helper and its reading counterpart must change together. Counts go
 * through ReadCount and cross-references through Require, and Read turns their failures into one
 * kind of exception.
 */
namespace Korvo.Engine;

using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Writes and reads models: a signature and a version, followed by compressed data with zlib's checksum.
/// </summary>
public static class ModelFile
{
    const uint Signature = 0x4C444D4B; // "KMDL"
    /// <summary>
    /// Read accepts only this number. The memory layouts of Vertex and Morph.Move are part of the
    /// format too, because their bytes are stored directly, so a change to their fields also makes
    /// old files unreadable.
    /// </summary>
    const byte Version = 4;

    /// <summary>The maximum size of the decompressed data, in bytes. The largest landscape has a tenth of it.</summary>
    const int MaxUnpackedBytes = 64 << 20;

    /// <summary>
    /// The sizes of a vertex's fields: position, two directions, colour, and the rest. Each field is stored for all
    /// vertices before the next one, which makes the file a quarter smaller.
    /// </summary>
    static readonly int[] FieldSizes = [12, 4, 4, 4, 12];

    /// <summary>
    /// Reused for all files. A file has megabytes, and a hundred growing streams would leave 25 MB of gaps in the heap.
    /// </summary>
    [ThreadStatic]
    static MemoryStream _body;

    public static void Write(Model model, Stream stream)
    {
        // This writer must be disposed before the compressor starts, so that the five bytes of the
        // head are in the stream first. They stay uncompressed, so Read can reject a foreign file
        // without unpacking it.
        using (var head = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true))
        {
            head.Write(Signature);
            head.Write(Version);
        }

        // The buffer collects the many tiny writes before they reach the compressor. Disposing the
        // writer at the end of the method flushes the buffer, then finishes the compressed data
        // and its checksum; the caller's stream stays open.
        using var w = new BinaryWriter(
            new BufferedStream(new ZLibStream(stream, CompressionLevel.SmallestSize, leaveOpen: true))
        );
        w.Write(model.Name);
        w.Write7BitEncodedInt(model.Meshes.Length);
        foreach (var mesh in model.Meshes)
            Write(mesh, w);

        w.Write7BitEncodedInt(model.Nodes.Length);
        foreach (var node in model.Nodes)
        {
            w.Write(node.Name);
            w.Write7BitEncodedInt(node.Parent + 1); // -1 would take five bytes.
            Write(node.Position, w);
            w.Write(node.Rotation.X);
            w.Write(node.Rotation.Y);
            w.Write(node.Rotation.Z);
            w.Write(node.Rotation.W);
            w.Write(node.Scale);
            w.Write7BitEncodedInt(node.Mesh + 1);
        }
    }

    static void Write(Mesh mesh, BinaryWriter w)
    {
        w.Write(mesh.Name);
        w.Write(mesh.HasOutline);
        Write(mesh.Bones, w);

        w.Write7BitEncodedInt(mesh.Morphs.Length);
        foreach (var morph in mesh.Morphs)
        {
            w.Write(morph.Name);
            w.Write7BitEncodedInt(morph.Moves.Length);
            // Copies the moves as raw memory: index 4 bytes, offset 12 and two directions of 4, so
            // 24 bytes for each move.
            w.Write(MemoryMarshal.AsBytes<Morph.Move>(morph.Moves));
        }

        w.Write7BitEncodedInt(mesh.Tints.Length);
        foreach (var tint in mesh.Tints)
        {
            w.Write(tint.Name);
            Write(tint.Default, w);
        }

        w.Write7BitEncodedInt(mesh.Materials.Length);
        foreach (var material in mesh.Materials)
            Write(material, w);

        w.Write7BitEncodedInt(mesh.Vertices.Length);
        ReadOnlySpan<byte> vertices = MemoryMarshal.AsBytes<Vertex>(mesh.Vertices);
        // Goes over all vertices once per field, with start as the field's offset in a vertex: 0,
        // 12, 16, 20, 24. The normal of the second vertex, for example, is at 36 + 12 = 48. The
        // widths must add up to Vertex.Size, or bytes would be lost or stored twice.
        int start = 0;
        foreach (int width in FieldSizes)
        {
            for (int i = start; i < vertices.Length; i += Vertex.Size)
                w.Write(vertices.Slice(i, width));
            start += width;
        }

        w.Write7BitEncodedInt(mesh.Indices.Length);
        w.Write7BitEncodedInt(mesh.VisibleIndexCount);
        // Stores the difference to the previous index, so that equal shapes have equal data, which compresses better.
        ushort last = 0;
        foreach (ushort index in mesh.Indices)
        {
            // The cast wraps around for a falling index: 5 followed by 3 is stored as 5 and 65534.
            // The sum 5 + 65534 = 65539 wraps back to 3 when reading.
            w.Write((ushort)(index - last));
            last = index;
        }
    }

    /// <summary>
    /// Stores the shader only by its name. A material that several meshes share is written with
    /// each of them, and comes back as separate objects.
    /// </summary>
    static void Write(Material material, BinaryWriter w)
    {
        w.Write(material.Name);
        w.Write(material.Shader.Name);
        Write([.. material.Keywords], w);
        // The number of properties has to precede them, so they are collected first. Each one
        // takes four floats, whatever its kind.
        var properties = material.Properties.ToArray();
        w.Write7BitEncodedInt(properties.Length);
        foreach (var (name, kind, value) in properties)
        {
            w.Write(name);
            w.Write((byte)kind);
            w.Write(value.X);
            w.Write(value.Y);
            w.Write(value.Z);
            w.Write(value.W);
        }
    }

    static void Write(string[] names, BinaryWriter w)
    {
        w.Write7BitEncodedInt(names.Length);
        foreach (string name in names)
            w.Write(name);
    }

    static void Write(Vector3 v, BinaryWriter w)
    {
        w.Write(v.X);
        w.Write(v.Y);
        w.Write(v.Z);
    }

    /// <param name="name">The name of the file, for error messages.</param>
    /// <exception cref="InvalidDataException">
    /// The file is damaged or no model; the message says so in plain words.
    /// </exception>
    public static Model Read(Stream stream, string name)
    {
        try
        {
            using (var head = new BinaryReader(stream, System.Text.Encoding.UTF8, leaveOpen: true))
            {
                if (head.ReadUInt32() != Signature)
                    throw new InvalidDataException("the signature is wrong");
                int version = head.ReadByte();
                if (version != Version)
                    throw new InvalidDataException($"the version is {version}, not {Version}");
            }

            // Created here and not in an initializer, which would run for only one thread. Setting
            // the length to 0 drops the previous file's data but keeps the memory.
            _body ??= new();
            _body.SetLength(0);
            using (var packed = new ZLibStream(stream, CompressionMode.Decompress, leaveOpen: true))
                Decompress(packed, _body);
            // Decompress leaves the position at the end, where there would be nothing to read.
            _body.Position = 0;

            // Must leave the buffer open, because the next call on this thread uses it again.
            using var r = new BinaryReader(_body, System.Text.Encoding.UTF8, leaveOpen: true);
            string modelName = r.ReadString();
            var meshes = new Mesh[ReadCount(r)];
            for (int i = 0; i < meshes.Length; i++)
                meshes[i] = ReadMesh(r);

            var nodes = new ModelNode[ReadCount(r)];
            for (int i = 0; i < nodes.Length; i++)
            {
                // Arguments are evaluated in the order in which they are written here, so this
                // order must match that in Write.
                nodes[i] = new(
                    r.ReadString(),
                    Parent: r.Read7BitEncodedInt() - 1,
                    Position: ReadVector(r),
                    Rotation: new(r.ReadSingle(), r.ReadSingle(), r.ReadSingle(), r.ReadSingle()),
                    Scale: r.ReadSingle(),
                    Mesh: r.Read7BitEncodedInt() - 1
                );
                // A parent must come before its child, because Model.Build looks up the parent's
                // object while it creates the child's. The first node can therefore only have -1.
                // The meshes are read before the nodes so that their number is known here.
                Require(
                    nodes[i].Parent >= -1 && nodes[i].Parent < i && nodes[i].Mesh >= -1 && nodes[i].Mesh < meshes.Length
                );
            }
            return new(modelName, nodes, meshes);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or FormatException)
        {
            throw new InvalidDataException($"\"{name}\" is not a model file or is damaged: {e.Message}", e);
        }
    }

    static Mesh ReadMesh(BinaryReader r)
    {
        string name = r.ReadString();
        bool hasOutline = r.ReadBoolean();
        string[] bones = ReadNames(r);

        var morphs = new Morph[ReadCount(r)];
        for (int i = 0; i < morphs.Length; i++)
        {
            morphs[i] = new(r.ReadString(), new Morph.Move[ReadCount(r, Marshal.SizeOf<Morph.Move>())]);
            // Fills the array's own memory without a copy. Reading past the BinaryReader works
            // because it takes no more bytes from the stream than its values need.
            r.BaseStream.ReadExactly(MemoryMarshal.AsBytes(morphs[i].Moves.AsSpan()));
        }

        var tints = new MeshTint[ReadCount(r)];
        for (int i = 0; i < tints.Length; i++)
            tints[i] = new(r.ReadString(), ReadVector(r));

        var materials = new Material[ReadCount(r)];
        for (int i = 0; i < materials.Length; i++)
            materials[i] = ReadMaterial(r);

        var vertices = new Vertex[ReadCount(r, Vertex.Size)];
        var bytes = MemoryMarshal.AsBytes(vertices.AsSpan());
        // Puts the fields back between each other, with the same steps as in Write.
        int start = 0;
        foreach (int width in FieldSizes)
        {
            for (int i = start; i < bytes.Length; i += Vertex.Size)
                r.BaseStream.ReadExactly(bytes.Slice(i, width));
            start += width;
        }

        var indices = new ushort[ReadCount(r, sizeof(ushort))];
        int visibleIndexCount = r.Read7BitEncodedInt();
        // The differences are copied as they are, in the little-endian order that BinaryWriter
        // uses. The loop then makes each one an index by adding the finished index before it; the
        // first already is one.
        r.BaseStream.ReadExactly(MemoryMarshal.AsBytes(indices.AsSpan()));
        for (int i = 1; i < indices.Length; i++)
            indices[i] += indices[i - 1];

        // Both counts must be whole triangles; 0 is allowed.
        Require(
            visibleIndexCount >= 0
                && visibleIndexCount <= indices.Length
                && visibleIndexCount % 3 == 0
                && indices.Length % 3 == 0
        );
        // Possible only after the differences are summed up. A mesh without vertices passes only
        // if it has no indices.
        foreach (ushort index in indices)
            Require(index < vertices.Length);
        // A vertex counts its tints from 1, because 0 means none.
        foreach (ref readonly var v in vertices.AsSpan())
            Require((v.Bone == 0 || v.Bone < bones.Length) && v.Tint <= tints.Length && v.Pattern <= tints.Length);
        // The cast turns a negative index into a huge number, so one comparison checks both ends.
        // Morph.ApplyTo uses these indices directly.
        Require(morphs.SelectMany(morph => morph.Moves).All(move => (uint)move.VertexIndex < vertices.Length));

        return new(name, vertices, indices, visibleIndexCount)
        {
            Bones = bones,
            Tints = tints,
            Morphs = morphs,
            HasOutline = hasOutline,
            Materials = materials,
        };
    }

    static Material ReadMaterial(BinaryReader r)
    {
        var material = new Material(r.ReadString()) { Shader = new(r.ReadString()) };
        foreach (string keyword in ReadNames(r))
            material.SetKeyword(keyword);
        for (int left = ReadCount(r); left > 0; left--)
            material.SetProperty(
                r.ReadString(),
                (Material.PropertyKind)r.ReadByte(),
                new Vector4(ReadVector(r), r.ReadSingle())
            );
        return material;
    }

    static Vector3 ReadVector(BinaryReader r) => new(r.ReadSingle(), r.ReadSingle(), r.ReadSingle());

    static string[] ReadNames(BinaryReader r)
    {
        var names = new string[ReadCount(r)];
        for (int i = 0; i < names.Length; i++)
            names[i] = r.ReadString();
        return names;
    }

    /// <summary>
    /// Reads a number of elements, and checks that they fit into the rest of the file. Otherwise a damaged file could
    /// make the program allocate an array with billions of them.
    /// </summary>
    /// <param name="minBytesEach">The minimum size of an element.</param>
    static int ReadCount(BinaryReader r, int minBytesEach = 1)
    {
        int count = r.Read7BitEncodedInt();
        long bytesLeft = r.BaseStream.Length - r.BaseStream.Position;
        // Multiplies as long, because 100,000,000 vertices of 36 bytes would overflow an int to a
        // negative number and pass. One byte is the least that an element takes, as even an empty
        // string stores its length.
        Require(count >= 0 && (long)count * minBytesEach <= bytesLeft);
        return count;
    }

    static void Decompress(Stream packed, MemoryStream body)
    {
        var part = new byte[64 << 10];
        while (packed.Read(part) is > 0 and var read)
        {
            body.Write(part, 0, read);
            // Checked after every part, so that a small file that unpacks to a huge size is
            // stopped at most 64 KB above the limit.
            Require(body.Length <= MaxUnpackedBytes);
        }
    }

    static void Require(bool isValid)
    {
        if (!isValid)
            throw new InvalidDataException("the data is inconsistent");
    }
}
