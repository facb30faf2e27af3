using System.Net;

namespace Fernwick.CloudServer;

/// <summary>The sender of a request, as the limits count it: by its pass, its address and its network. `Pass` is null without a valid pass.</summary>
public sealed record Sender(IPAddress? IP, string? Pass = null, bool IsOld = false)
{
    static readonly TimeSpan _ageOfOld = TimeSpan.FromDays(1);

    readonly byte[] _bytes = Simplify(IP)?.GetAddressBytes() ?? [];

    public IPAddress? IP { get; } = Simplify(IP);

    bool IsIPv6 => _bytes.Length == 16;

    /// <summary>Address without the part that a computer chooses itself:
    /// with IPv6, everybody has billions of addresses with the same first half.</summary>
    public string Address => Convert.ToHexString(_bytes.AsSpan(0, IsIPv6 ? 8 : _bytes.Length));

    /// <summary>Part of the address that many customers of a provider share, or that one customer can rent as a whole.</summary>
    public string Network => Convert.ToHexString(_bytes.AsSpan(0, IsIPv6 ? 6 : Math.Min(3, _bytes.Length)));

    /// <summary>A pass counts at each address by itself: whoever has copied it can't use up what its player may send.</summary>
    public string Player => $"{Pass} {Address}";

    public static Sender Of(HttpContext context)
    {
        var player = context.Features.Get<Player>();
        return new(context.Connection.RemoteIpAddress, player?.Computer, player?.Since < DateTime.UtcNow - _ageOfOld);
    }

    public static IPAddress? Simplify(IPAddress? address) => address is { IsIPv4MappedToIPv6: true } ? address.MapToIPv4() : address;
}
