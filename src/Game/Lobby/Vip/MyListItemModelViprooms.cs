namespace Game;

/// <summary>A VIP board as the server last described it: a row of the list, and the own board of the waiting room.</summary>
/// <param name="playerType">The number of its seats.</param>
/// <param name="playerslist">The host first, then in the order in which seats are given.</param>
public sealed record MyListItemModelViprooms(
    string _id,
    int code,
    string modeType,
    int playerType,
    int status,
    long betAmount,
    IReadOnlyList<VipBoardPlayerRow> playerslist)
{
    public bool isWaiting => status == Boardstate.waitingRoom;

    public bool isFull => playerslist.Count >= playerType;

    public bool seatsOwnPlayer => playerslist.Any(player => player.isOwn);

    /// <summary>The "boards" of a message. An entry without an id is left out; the bet is that of the last player.</summary>
    public static List<MyListItemModelViprooms> readAll(Payload message) =>
    [
        .. message["boards"].Items.Where(board => board.Has("_id")).Select(board => new MyListItemModelViprooms(
            board["_id"].Text ?? "",
            board["code"].Int ?? 0,
            board["modeType"].Text ?? Gametype.classic,
            board["playerType"].Int ?? 0,
            board["status"].Int ?? 0,
            board["players"].Items is [.., var last] ? last["betAmount"].Long ?? 0 : 0,
            [.. board["players"].Items.Select(VipBoardPlayerRow.read)])),
    ];
}

/// <param name="image">An address; anything else stands for "no picture".</param>
public sealed record VipBoardPlayerRow(string _id, string name, string image, bool hasLeft = false)
{
    public bool isOwn => _id == connection.getuserId();

    public static VipBoardPlayerRow of(Boardplayer player) => new(player.id, player.name, player.picture);

    public static VipBoardPlayerRow read(Payload player) =>
        new(player["_id"].Text ?? "", player["name"].ShownName ?? "", player["image"].Text ?? "", player["hasLeft"].Flag ?? false);
}

public sealed record PrivateGamevipboard(string modeType, long betAmount, bool isVipBoard, int playerType) : Vipextras;

public sealed record Joinrandomvipboard : Vipextras;

public sealed record Removevipplayerfromroom(string boardMemberId);
