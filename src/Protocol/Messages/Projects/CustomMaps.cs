namespace network;

[Message]
public sealed partial class TCustomMap
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial string name { get; set; }
    [Field(3)] public partial string desc { get; set; }
    [Field(4)] public partial string imageURL { get; set; }
    [Field(5)] public partial TPlayer? creator { get; set; }
    [Field(6)] public partial uint updatedAt { get; set; }
    [Field(7)] public partial uint createdAt { get; set; }
    [Field(8)] public partial int likeCount { get; set; }
    [Field(9)] public partial int playCount { get; set; }
    [Field(10)] public partial int roomCount { get; set; }
    [Field(11)] public partial int mode { get; set; }
    [Field(12, Default = -1)] public partial int duration { get; set; }
}

[Message]
public sealed partial class GetCustomMaps
{
    [Field(1)] public partial int type { get; set; }
    [Field(2)] public partial string keyword { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1)] public partial int status { get; set; }
        [Field(2)] public partial List<TCustomMap> bests { get; }
        [Field(3)] public partial List<TCustomMap> latests { get; }
        [Field(4)] public partial List<TCustomMap> mines { get; }
        [Field(5)] public partial List<TCustomMap> searchResults { get; }
    }
}

[Message]
public sealed partial class CreateCustomMap
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial string name { get; set; }
    [Field(3)] public partial string desc { get; set; }
    [Field(4)] public partial int mode { get; set; }
    [Field(5)] public partial int size { get; set; }
    [Field(6, Default = -1)] public partial int duration { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial long mapID { get; set; }
    }
}

[Message]
public sealed partial class LikeCustomMap
{
    [Field(1)] public partial long mapID { get; set; }
}

[Message]
public sealed partial class PublishCustomMap
{
    [Field(1)] public partial long id { get; set; }
    [Field(2)] public partial bool delete { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
